import { isNewer, readUpdate } from './readUpdate';

test.each([
  ['1.10.0', '1.9.3', true],
  ['1.2', '1.2.0', false],
  ['1.2.1', '1.2', true],
  ['2.0.0-beta', '2.0.0', false],
  ['1.9.9', '2.0.0', false],
])('version %s after %s: %s', (candidate, current, expected) => {
  expect(isNewer(candidate, current)).toBe(expected);
});

const root = 'https://service.example';
const offer = { version: '1.1.0', changelog: [] };

test.each([
  ['a package', false, { download_url: '/new.apk' }, { ...offer, downloadUrl: `${root}/new.apk` }],
  // Without the slash it would name another host.
  [
    'a path that begins with no slash',
    false,
    { download_url: '.evil.example/new.apk' },
    { ...offer, downloadUrl: `${root}/.evil.example/new.apk` },
  ],
  ['no package', false, {}, 'unknown'],
  [
    'a page in the store',
    true,
    { store_url: 'https://store.example', download_url: '/new.apk' },
    { ...offer, storeUrl: 'https://store.example' },
  ],
  ['no page in the store', true, { download_url: '/new.apk' }, offer],
  ['the same version', false, { version: '1.0.0', download_url: '/new.apk' }, 'latest'],
  ['no version', false, { version: null, download_url: '/new.apk' }, 'unknown'],
  [
    'odd changes',
    false,
    {
      download_url: '/new.apk',
      changelog: [null, 'Заметки', { version: 1, changes: ['Заметки', null] }],
    },
    {
      version: '1.1.0',
      changelog: [{ version: '1', changes: ['Заметки'] }],
      downloadUrl: `${root}/new.apk`,
    },
  ],
])('a reply with %s', (_, isStore, reply, expected) => {
  const build = { installed: '1.0.0', isStore, root };
  expect(readUpdate({ version: '1.1.0', ...reply }, build)).toEqual(expected);
});
