import { AxeBuilder } from '@axe-core/playwright';

import { expect, test } from './test';

/** Each screen with a text that it shows once it is there. A new screen is one more line. */
const SCREENS = {
  'identity/login': 'Every vehicle, right where it is',
  'identity/otp/email': 'Email',
  nosession: 'session',
  'app/dashboard': 'Running',
  'app/vehicles': 'School Bus 1',
  'app/notification': 'Notification',
  'app/add-vehicles': 'Add',
  'app/reports': 'Submit',
  'app/devices': 'My Devices',
  'app/drivers': 'My Drivers',
  'app/fence': 'Fences',
  'app/add-fence': 'My Fences',
  'app/uploads': 'Bulk Operations',
  'app/users': 'Users',
  'app/routecreation': 'Routes',
  'app/create-route': 'Route',
  'app/stoppagetime': 'Stoppage Time',
  'app/routedashboard': 'Route Dashboard',
  'app/student': 'Students',
};

const options = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  rules: {
    'label-content-name-mismatch': { enabled: true },
    'label-title-only': { enabled: true },
    'landmark-one-main': { enabled: true },
    'page-has-heading-one': { enabled: true },
    // The page keeps its size under two fingers, as in the phone package.
    'meta-viewport': { enabled: false },
  },
};

for (const [address, text] of Object.entries(SCREENS)) {
  test(`everybody can use ${address}`, async ({ page, signIn }) => {
    if (address.startsWith('app/')) await signIn('meera');
    await page.goto(`/#/${address}`);
    for (const size of [
      { width: 1400, height: 900 },
      { width: 390, height: 844 },
    ]) {
      await page.setViewportSize(size);
      await expect(page.locator('main')).toContainText(text);
      await page.waitForLoadState('networkidle');
      const { violations } = await new AxeBuilder({ page }).options(options).analyze();
      const faults = violations.flatMap(({ help, nodes }) =>
        nodes.map(({ html }) => `${size.width} px: ${help}: ${html}`),
      );
      expect.soft(faults).toEqual([]);
    }
  });
}
