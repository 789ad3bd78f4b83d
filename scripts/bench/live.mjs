// Measures of the home screen. Each takes a page that is signed in as the fleet owner and hasn't
// opened the application yet, and the origin of a fleet service in test mode.

/** 100 vehicles: from the list's answer to the frame that shows them, and the longest task. */
export async function list100(page, origin) {
  await page.goto(`${origin}/#/app/vehicles`);
  await page.waitForSelector('vk-vehicle-tile');
  const records = await page.evaluate(async () => {
    const headers = { 'auth-token': localStorage.getItem('auth-token') };
    const answer = await fetch('/api/prod/vehicles?p=0&ps=100&st=', { headers });
    const { data } = await answer.json();
    return Array.from({ length: 100 }, (_, index) => ({
      ...data.records[index % data.records.length],
      vehicleId: 5000 + index,
    }));
  });
  await control(origin, 'POST', 'rules', {
    path: '/api/prod/vehicles',
    // Long enough for a frame without the old rows.
    delayMs: 100,
    data: { page: 0, totalRecords: 100, records },
  });
  const rounds = [];
  for (let round = 0; round < 9; round++) rounds.push(await page.evaluate(refreshOnce));
  await control(origin, 'DELETE', 'rules');
  // The first ones warm up.
  const counted = rounds.slice(2);
  return {
    listMs: median(counted.map(({ listMs }) => listMs)),
    markersMs: median(counted.map(({ markersMs }) => markersMs)),
    /** 0: no task was longer than 50 ms. */
    longestTaskMs: median(counted.map(({ longestTaskMs }) => longestTaskMs)),
    isInOneGo: counted.every(({ firstRows }) => firstRows === 100),
  };
}

/** Runs in the page, which nothing else disturbs meanwhile: queries from outside take long. */
async function refreshOnce() {
  const count = (selector) => document.querySelectorAll(selector).length;
  const drawn = '.map [data-at], .map .map-cluster';
  const nextFrame = () => new Promise(requestAnimationFrame);
  const tasks = [];
  const observer = new PerformanceObserver((list) => tasks.push(...list.getEntries()));
  observer.observe({ type: 'longtask' });
  performance.clearResourceTimings();

  document.querySelectorAll(drawn).forEach((marker) => marker.setAttribute('data-old', ''));
  document.querySelector('app-vehicle-list button:has(.fa-refresh)').click();
  while (count('vk-vehicle-tile')) await nextFrame();
  let shown;
  while (!(shown = count('vk-vehicle-tile'))) await nextFrame();
  const listAt = performance.now();
  while (!count(`:is(${drawn}):not([data-old])`)) await nextFrame();
  const markersAt = performance.now();

  await new Promise((resolve) => setTimeout(resolve, 700));
  observer.disconnect();
  const [answer] = performance
    .getEntriesByType('resource')
    .filter(({ name }) => name.includes('/vehicles?'));
  return {
    listMs: listAt - answer.responseEnd,
    markersMs: markersAt - answer.responseEnd,
    longestTaskMs: Math.max(0, ...tasks.map(({ duration }) => duration)),
    firstRows: shown,
  };
}

/** From a position's arrival to its vehicle's first move, and to the frame that shows it. */
export async function livePosition(page, origin) {
  await page.addInitScript(() => {
    window.bench = { moves: [] };
    let arrived;
    window.WebSocket = class extends WebSocket {
      constructor(...args) {
        super(...args);
        this.addEventListener('message', () => (arrived = performance.now()));
      }
    };
    new MutationObserver((changes) => {
      const moved = changes.some(({ target }) =>
        target.closest?.('dialog .vehicle-popup-tip-anchor'),
      );
      if (!moved || !arrived) return;
      const since = arrived;
      arrived = undefined;
      const moveMs = performance.now() - since;
      requestAnimationFrame(() => window.bench.moves.push([moveMs, performance.now() - since]));
    }).observe(document, { subtree: true, attributeFilter: ['data-at'] });
  });
  await followMoving(page, origin);
  await page.waitForFunction(() => window.bench.moves.length >= 8, null, { timeout: 60_000 });
  const moves = await page.evaluate(() => window.bench.moves);
  return {
    moveMs: median(moves.map(([move]) => move)),
    frameMs: median(moves.map(([, frame]) => frame)),
  };
}

/** The page's memory while a vehicle is followed: after a quarter of the time, and at its end. */
export async function followMemory(page, origin, minutes = 10) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const measure = async () => {
    for (let i = 0; i < 3; i++) await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    const value = (name) => metrics.find((metric) => metric.name === name).value;
    return {
      heapKb: Math.round(value('JSHeapUsedSize') / 1024),
      nodes: value('Nodes'),
      listeners: value('JSEventListeners'),
    };
  };
  await followMoving(page, origin);
  await page.waitForTimeout(minutes * 15_000);
  const early = await measure();
  await page.waitForTimeout(minutes * 45_000);
  return { early, late: await measure() };
}

async function followMoving(page, origin) {
  await page.goto(`${origin}/#/app/vehicles`);
  await page
    .locator('li.moving')
    .getByTitle(/^Follow .* live$/)
    .first()
    .click();
}

const control = (origin, method, path, body) =>
  fetch(`${origin}/control/${path}`, {
    method,
    headers: body ? { 'content-type': 'application/json' } : {},
    body: JSON.stringify(body),
  });

const median = (values) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];
