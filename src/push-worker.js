// Receives push messages for the web build. A page in view shows them itself; otherwise the
// system tells that there is one.
const pages = () => self.clients.matchAll({ type: 'window', includeUncontrolled: true });

self.addEventListener('push', (event) => event.waitUntil(receive(event.data)));

async function receive(data) {
  const open = (await pages()).filter((page) => page.visibilityState === 'visible');
  if (open.length) {
    for (const page of open) page.postMessage({ push: read(data) });
  } else {
    await self.registration.showNotification('Background Message Title', {
      body: 'Background Message body.',
    });
  }
}

function read(data) {
  try {
    return data.json() ?? {};
  } catch {
    return {};
  }
}

self.addEventListener('pushsubscriptionchange', (event) => event.waitUntil(tellOfNewToken()));

async function tellOfNewToken() {
  for (const page of await pages()) page.postMessage({ tokenRefreshed: true });
}
