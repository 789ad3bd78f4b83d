/*
 * Checks `listenForPush` with a faked phone plugin and on devices without a push service. The
 * fake's recorded calls give the tests the callbacks, so they can play the phone themselves.
 */
import { environment } from '../../environments/environment';
import { listenForPush } from '.';

const phone = { ...environment, build: 'app' };
const listener = { token: vi.fn(), message: vi.fn() };

afterEach(() => {
  // The tests without a push service need the plugin gone.
  delete window.pushPlugin;
  vi.restoreAllMocks();
});

it('hears the phone from when it is ready until it has stopped', () => {
  const plugin = { grantPermission: vi.fn(), getToken: vi.fn(), onNotificationOpen: vi.fn() };
  const stop = listenForPush(phone, listener);
  // Set only after listening began: the plugin is looked up when `deviceready` fires.
  window.pushPlugin = plugin;
  document.dispatchEvent(new Event('deviceready'));
  const [[tell]] = plugin.getToken.mock.calls;
  const [[open]] = plugin.onNotificationOpen.mock.calls;

  tell('T1');
  stop();
  // The plugin still holds its callbacks after `stop`, so late calls must come to nothing.
  tell('T2');
  open({ notification: { title: 'Speeding' } });
  expect(listener.token.mock.calls).toEqual([['T1']]);
  expect(listener.message).not.toHaveBeenCalled();
});

it.each([phone, { ...environment, push: { applicationServerKey: 'K' } }])(
  'leaves the application alone where the device has no push service: build "$build"',
  (settings) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const stop = listenForPush(settings, listener);
    document.dispatchEvent(new Event('deviceready'));
    stop();
    expect(warn).toHaveBeenCalledOnce();
  },
);
