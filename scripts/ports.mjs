import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { connect } from 'node:net';

/** The first port from here on that nothing uses, and that no other command is about to use. */
export async function freePort(port) {
  while (!(await claim(port)) || (await isTaken(port))) port++;
  return port;
}

/**
 * Keeps a port number to this command, on the whole machine. The sign of it is the UDP port of that
 * number, which nothing here needs otherwise: the system frees it, however the command ends.
 */
export async function claim(port) {
  const socket = createSocket('udp4').unref().bind(port, '127.0.0.1');
  return once(socket, 'listening').then(
    () => socket,
    () => undefined,
  );
}

/** Whether something answers there: both addresses are "localhost" to a browser. */
async function isTaken(port) {
  const answers = ['127.0.0.1', '::1'].map(async (host) => {
    const socket = connect(port, host);
    const answered = await once(socket, 'connect').then(
      () => true,
      () => false,
    );
    socket.destroy();
    return answered;
  });
  return (await Promise.all(answers)).includes(true);
}
