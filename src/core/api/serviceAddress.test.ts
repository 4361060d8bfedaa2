/*
 * Checks which server address results from what is stored on the device, for requests as well as
 * for pictures. Each test fills the fake stores first and then resolves the address. The result is
 * cached, so a test that changes the stores in between must invalidate it before it asks again.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { initResolveUrl, invalidateResolveUrl, resolveUrl } from './mediaAddress';
import {
  defaultServiceAddress,
  invalidateBaseUrl,
  resolveBaseUrl,
  resolveServer,
} from './serviceAddress';

beforeEach(() => {
  testDevice.secure.clear();
  testDevice.plain.clear();
  invalidateBaseUrl();
});

// Port 80 is dropped for a numeric address and 443 for a name, as these are the defaults of the
// chosen scheme. Without a port the host serves pictures only, and requests go to the default
// address. A host that brings its own scheme is taken whole, so port 9 is ignored. Localhost
// counts as no backend at all.
test.each([
  [{ backend_host: '10.0.0.7', backend_port: 80 }, 'http://10.0.0.7', 'http://10.0.0.7'],
  [
    { backend_host: '10.0.0.7', backend_port: 8000 },
    'http://10.0.0.7:8000',
    'http://10.0.0.7:8000',
  ],
  [
    { backend_host: 'own.example', backend_port: 443 },
    'https://own.example',
    'https://own.example',
  ],
  [{ backend_host: 'own.example' }, defaultServiceAddress, 'https://own.example'],
  [
    { backend_host: 'http://own.example:81/', backend_port: 9 },
    'http://own.example:81',
    'http://own.example:81',
  ],
  [{ backend_host: 'localhost', backend_port: 8000 }, defaultServiceAddress, defaultServiceAddress],
])('own backend %j: requests to "%s", pictures from "%s"', async (stored, base, media) => {
  testDevice.plain.set('@server_connection', JSON.stringify(stored));
  invalidateResolveUrl();
  await initResolveUrl();
  expect(await resolveBaseUrl()).toBe(base);
  expect(resolveUrl('/media/1.jpg')).toBe(`${media}/media/1.jpg`);
  expect(resolveUrl('https://vk.com/1.jpg')).toBe('https://vk.com/1.jpg');
});

// The key shows that only host and port are copied to the new entry.
test('an old copy of the settings gives up its address and leaves the plain store', async () => {
  const old = { backend_host: '10.0.0.7', backend_port: 8000, vk_token: 'ключ' };
  testDevice.plain.set('@settings_cache', JSON.stringify(old));
  expect(await resolveBaseUrl()).toBe('http://10.0.0.7:8000');
  expect([...testDevice.plain.keys()]).toEqual(['@server_connection']);
  expect(testDevice.plain.get('@server_connection')).not.toContain('ключ');
});

test('an old copy that can’t be moved yet stays', async () => {
  const old = JSON.stringify({ backend_host: '10.0.0.7', backend_port: 8000 });
  testDevice.plain.set('@settings_cache', old);
  // The failed write skips the deletion after it, so the old entry survives for the next lookup.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('disk full'));
  await resolveBaseUrl();
  // The failed lookup has cached the default address, which would otherwise be returned again.
  invalidateBaseUrl();
  expect(await resolveBaseUrl()).toBe('http://10.0.0.7:8000');
});

test('a newly saved server brings its own key', async () => {
  const save = (url: string, apiKey: string) =>
    testDevice.secure.set('server_config_override', JSON.stringify({ url, apiKey }));
  save('https://one.example/', 'first');
  expect(await resolveServer()).toEqual({ baseUrl: 'https://one.example', apiKey: 'first' });
  // With a stored address an empty key stays empty: the built-in key is not put in its place.
  save('https://two.example', '');
  invalidateBaseUrl();
  expect(await resolveServer()).toEqual({ baseUrl: 'https://two.example', apiKey: '' });
});
