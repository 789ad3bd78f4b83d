import { readFileSync } from 'node:fs';

/**
 * Calls back when this command has to end: at Ctrl-C, when its terminal closes, and when npm, which
 * started it, was ended alone. Gives a function that stops listening.
 */
export function onEnding(end) {
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];
  const watch = setInterval(() => starter() !== npm && end(), 500).unref();
  for (const signal of signals) process.on(signal, end);
  return () => {
    clearInterval(watch);
    for (const signal of signals) process.off(signal, end);
  };
}

const npm = starter();

/** The process that started this one. On Linux, npm may have a shell between itself and its command. */
function starter() {
  try {
    const parent = readFileSync(`/proc/${process.ppid}/stat`, 'utf8');
    const [, name, grandparent] = /\((.*)\) \S (\d+)/.exec(parent);
    if (name === 'sh') return Number(grandparent);
  } catch {
    // Other systems have no such files, and need none.
  }
  return process.ppid;
}
