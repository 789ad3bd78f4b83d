/*
 * Pins the whole signed address for fixed settings, credential and time, so that a change in the
 * order of fields, the encoding or the signing steps gives another string.
 */
import { brokerUrl } from './broker-url';

it('signs the address with the credential', () => {
  const address = brokerUrl(
    {
      protocol: 'wss',
      host: 'broker.example',
      region: 'ap-south-1',
      mark: 'ZOR4',
      query: 'X-Zor-',
      service: 'iot-broker',
    },
    { accessKey: 'AK7', secretKey: 's3cr/et+key', sessionToken: 'to/ken==' },
    new Date('2026-01-02T03:04:05.678Z'),
  );
  // The date loses its milliseconds, and `/` and `=` in the token become `%2F` and `%3D`.
  expect(address).toBe(
    'wss://broker.example/mqtt?X-Zor-Algorithm=ZOR4-HMAC-SHA256' +
      '&X-Zor-Credential=AK7%2F20260102%2Fap-south-1%2Fiot-broker%2Fzor4_request' +
      '&X-Zor-Date=20260102T030405Z&X-Zor-SignedHeaders=host' +
      '&X-Zor-Signature=4c1c4aabc63d5d9bc51ee0f21b067927a5403981cb00678718dcd73c2ce4f83a' +
      '&X-Zor-Security-Token=to%2Fken%3D%3D',
  );
});
