/*
 * Runs the hosted maps platform against a fake script: a test starts the loading, then `arrive`
 * hands over the parts of the script it needs, or the script fails or stays away. The tests share
 * one window and document, so each has to leave no script element behind.
 */
import type { MapsSettings } from '../../environments/environment.types';
import { showMapsCheck } from './check-page';
import { configuredPlatform } from './configured';

const settings: MapsSettings = {
  mapsKey: 'secret-key',
  servicesBase: '/maps/services/',
  geocodingBase: '/',
  geocodingKey: '',
};
const findScript = () => document.querySelector<HTMLScriptElement>('script[src*="callback="]');

// `findScript` takes the first match, so a script left over would be found in place of the next
// test's own. Real timers come back here even when a test stops halfway.
afterEach(() => {
  vi.useRealTimers();
  findScript()?.remove();
});

/** The platform's script arrives. */
function arrive(script: object): void {
  Object.assign(window, { google: { maps: script } });
  // The name of the callback is read from the script's address, so the tests needn't know it.
  const callback = new URL(findScript()!.src).searchParams.get('callback')!;
  (window as unknown as Record<string, () => void>)[callback]();
}

it('tells the status of a failed route once, not also as an error', async () => {
  class DirectionsService {
    route(_: unknown, done: (result: null, status: string) => void): Promise<never> {
      done(null, 'ZERO_RESULTS');
      // Left alone it would fail this run, as it would show a toast after the alert.
      return Promise.reject(new Error('ZERO_RESULTS'));
    }
  }
  const loading = configuredPlatform('secret-key');
  // No wait is needed before this: `configuredPlatform` adds its script element before it first
  // awaits.
  arrive({ DirectionsService, places: {} });

  const done = vi.fn();
  new (await loading).DirectionsService().route({} as never, done);
  expect(done).toHaveBeenCalledExactlyOnceWith(null, 'ZERO_RESULTS');
});

it('searches for a place under one token, up to the place that is chosen', async () => {
  // Collects the token of each request in order: one entry for each `suggest` and one for each
  // `fetchFields`.
  const billed: unknown[] = [];
  const placeOf = (token: unknown) => ({
    displayName: 'Depot',
    fetchFields: async () => billed.push(token),
  });
  const loading = configuredPlatform('secret-key');
  arrive({
    places: {
      AutocompleteSessionToken: class {},
      AutocompleteSuggestion: {
        fetchAutocompleteSuggestions: async ({ sessionToken }: { sessionToken: object }) => {
          billed.push(sessionToken);
          const toPlace = () => placeOf(sessionToken);
          return {
            suggestions: [{ placePrediction: { placeId: 'P1', text: { text: 'Depot' }, toPlace } }],
          };
        },
      },
      // A plain function, because `new` on it yields the object it returns. A place made from its
      // id would leave 'no token' in `billed`.
      Place: function Place() {
        return placeOf('no token');
      },
    },
  });

  const { places } = await loading;
  await places.suggest('de');
  const [{ id }] = await places.suggest('depot');
  expect((await places.details(id)).name).toBe('Depot');
  await places.suggest('school');
  // The first three entries come from "de", "depot" and the details, all under one token. The
  // details end that search, so "school" gets a new one.
  const [first, second, chosen, next] = billed;
  expect([second, chosen]).toEqual([first, first]);
  // Tokens have no fields and look alike to `toEqual`; `toBe` compares the objects themselves.
  expect(chosen).toBe(first);
  expect(next).not.toBe(first);
});

it('checks the hosted platform alone where there is a key, and hears that it is refused', async () => {
  const checking = showMapsCheck(settings);
  const status = document.querySelector('[role=status]')!;
  findScript()!.dispatchEvent(new Event('error'));
  await checking;
  expect(status.textContent).toMatch(/^Hosted maps platform: no map/);

  // The refusal may come after the page has told its result, and it then replaces that line.
  (window as unknown as { gm_authFailure(): void }).gm_authFailure();
  expect(status.textContent).toBe('Hosted maps platform: the key was refused');
  document.body.replaceChildren();
});

it('gives the script five seconds, then the embedded platform takes over', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // Another test's maps may be there already.
  vi.resetModules();
  const { loadMaps, maps } = await import('./platform');
  // Just `setTimeout` is faked. The code sets its timeout in the same run that adds the script, so
  // once the script is found, the fake clock holds the five seconds.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const loading = loadMaps(settings);
  await vi.waitUntil(findScript, 30_000);
  vi.advanceTimersByTime(4999);
  expect(warn).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  // The timeout merely rejects a promise; the warning is checked after the loading has gone on
  // from there.
  await loading;

  expect(new (maps().LatLng)(28, 77).lat()).toBe(28);
  expect(warn).toHaveBeenCalledOnce();
  // The script's address holds the key, so the warning must not repeat it.
  expect(String(warn.mock.lastCall)).not.toContain('secret-key');
});
