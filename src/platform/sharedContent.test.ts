/*
 * Runs reading and clearing of shared content against fakes of the native module and of
 * `expo-sharing`. The variables below hold what the fake module reports, and a test sets them
 * before it reads. `getSharedPayloads` is empty by default, which sends the code to the native
 * module; the picture test overrides that for one call. The later tests end with a successful
 * clear, so the next one starts with nothing shared.
 */
import * as Sharing from 'expo-sharing';
import { clearSharedContent, getSharedContent } from './sharedContent';

/**
 * Jest lifts `jest.mock` above the imports and lets a factory use outer variables only if their
 * names begin with "mock".
 */
let mockStream: string | null = null;
let mockCaption: string | null = null;
let mockReading: Promise<string>;

jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireOptionalNativeModule: () => ({
    readCaption: () => mockCaption,
    readFileAddress: () => mockStream,
    readText: () => mockReading,
    clear: () => {
      mockStream = null;
      mockCaption = null;
    },
  }),
}));
jest.mock('expo-sharing', () => ({
  getSharedPayloads: jest.fn(() => []),
  getResolvedSharedPayloadsAsync: jest.fn(),
  clearSharedPayloads() {},
}));

const PRIVATE = 'data/user/0/app.razude/files/kept/1';

// The provider's name is compared up to a whole dot: "app.razudella.files" doesn't start with
// "app.razude.", so it counts as foreign. The name with "%2E" doesn't match the pattern at all,
// and what doesn't match is refused.
test.each([
  ['content://media/external/images/media/7', true],
  ['content://10@com.example.gallery.files/a.jpg?size=full', true],
  ['content://app.razudella.files/a.jpg', true],
  [`file:///${PRIVATE}`, false],
  [`/${PRIVATE}`, false],
  ['content://app.razude.SharingFileProvider/expo_files/kept/1', false],
  ['content://0@app.razude.FileSystemFileProvider/expo_files/kept/1', false],
  ['content://app%2Erazude.FileSystemFileProvider/expo_files/kept/1', false],
])('a picture shared as %s is taken: %s', async (value, isTaken) => {
  const shared = { value, shareType: 'image', mimeType: 'image/jpeg' } as const;
  const copy = { ...shared, contentUri: 'file:/cache/a.jpg', contentType: 'image' } as const;
  jest.mocked(Sharing.getSharedPayloads).mockReturnValueOnce([shared]);
  // Forgets the calls of the previous row, so that the count below is of this one alone.
  const resolve = jest.mocked(Sharing.getResolvedSharedPayloadsAsync).mockReset();
  resolve.mockResolvedValue([copy as Sharing.ResolvedSharePayload]);

  const contentUri = isTaken ? 'file:///cache/a.jpg' : undefined;
  expect(await getSharedContent()).toMatchObject([{ source: value, contentUri }]);
  expect(resolve).toHaveBeenCalledTimes(isTaken ? 1 : 0);
});

// A leading byte order mark is cut off. Replacement characters, or 65,537 letters where 65,536 are
// the limit, leave the item without text, as does a private address.
test.each([
  ['content://com.example.files/1', Promise.resolve('\uFEFFАфиша на май'), 'Афиша на май'],
  ['content://com.example.files/2', Promise.resolve('\uFFFD\uFFFD\uFFFD'), undefined],
  ['content://com.example.files/3', Promise.resolve('а'.repeat(65_537)), undefined],
  ['content://com.example.files/never-read', new Promise<string>(() => {}), undefined],
  [`file:///${PRIVATE}`, Promise.resolve('Тайна'), undefined],
])('the text file %s is taken once', async (source, reading, text) => {
  mockStream = source;
  mockReading = reading;
  // Must come before the call: the 15 seconds of the timeout then pass on the fake clock, and the
  // file that is never read ends at once.
  jest.useFakeTimers();
  const taking = getSharedContent();
  await jest.runAllTimersAsync();
  jest.useRealTimers();
  const taken = await taking;
  expect(taken).toEqual([{ mimeType: 'text/plain', source, text }]);
  // The shared address isn't among the items of an empty list, so nothing is cleared.
  clearSharedContent([]);
  expect(mockStream).toBe(source);
  clearSharedContent(taken);
  expect(await getSharedContent()).toEqual([]);
});

test('formatted text on its own is taken once, and not lost to an earlier one', async () => {
  mockCaption = 'Афиша на май';
  const taken = await getSharedContent();
  expect(taken).toEqual([{ text: 'Афиша на май', source: 'Афиша на май' }]);
  mockCaption = 'Афиша на июнь';
  // The caption is now another than the `source` of what was taken, so this call must leave it.
  clearSharedContent(taken);
  const next = await getSharedContent();
  expect(next).toMatchObject([{ text: 'Афиша на июнь' }]);
  clearSharedContent(next);
  expect(await getSharedContent()).toEqual([]);
});
