import type { MapsSettings } from '../../environments/environment.types';
import { configuredPlatform } from './configured';

const settings: MapsSettings = {
  mapsKey: 'secret-key',
  servicesBase: '/maps/services/',
  geocodingBase: '/',
  geocodingKey: '',
};
const findScript = () => document.querySelector<HTMLScriptElement>('script[src*="callback="]');

afterEach(() => {
  vi.useRealTimers();
  findScript()?.remove();
});

it('tells the status of a failed route once, not also as an error', async () => {
  class DirectionsService {
    route(_: unknown, done: (result: null, status: string) => void): Promise<never> {
      done(null, 'ZERO_RESULTS');
      // Left alone it would fail this run, as it would show a toast after the alert.
      return Promise.reject(new Error('ZERO_RESULTS'));
    }
  }
  const loading = configuredPlatform('secret-key');
  Object.assign(window, { google: { maps: { DirectionsService, places: {} } } });
  const callback = new URL(findScript()!.src).searchParams.get('callback')!;
  (window as unknown as Record<string, () => void>)[callback]();

  const done = vi.fn();
  new (await loading).DirectionsService().route({} as never, done);
  expect(done).toHaveBeenCalledExactlyOnceWith(null, 'ZERO_RESULTS');
});

it('gives the script five seconds, then the embedded platform takes over', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // Another test's maps may be there already.
  vi.resetModules();
  const { loadMaps, maps } = await import('./platform');
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const loading = loadMaps(settings);
  await vi.waitUntil(findScript, 30_000);
  vi.advanceTimersByTime(4999);
  expect(warn).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await loading;

  expect(new (maps().LatLng)(28, 77).lat()).toBe(28);
  expect(warn).toHaveBeenCalledOnce();
  expect(String(warn.mock.lastCall)).not.toContain('secret-key');
});
