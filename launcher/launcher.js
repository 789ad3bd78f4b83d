// Another start page for the phone package, which usually starts on portal/index.html: it opens the
// application in a window of its own, if the phone reaches the internet.
import { PROBE_ADDRESS } from './settings.js';

const bridgeIsReady = new Promise((resolve) => {
  document.addEventListener('deviceready', resolve, { once: true });
});

gpsctrl();

async function gpsctrl() {
  const answer = await fetch(PROBE_ADDRESS).catch(() => null);
  if (!answer?.ok) {
    document.getElementById('offline').hidden = false;
    return;
  }
  document.getElementById('splash').hidden = true;
  await bridgeIsReady;
  callInAppBrowser();
}

function callInAppBrowser() {
  const page = window.cordova.InAppBrowser.open(
    './portal/index.html',
    '_blank',
    'location=no,hardwareback=no,toolbar=no,hidespinner=yes,fullscreen=yes',
  );
  setTimeout(() => page.show());
  page.addEventListener('exit', () => setTimeout(() => navigator.app.exitApp()));
}
