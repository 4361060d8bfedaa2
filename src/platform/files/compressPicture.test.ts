import { ImageManipulator } from 'expo-image-manipulator';
import { compressPicture } from './compressPicture';

jest.mock('expo-image-manipulator', () => ({
  ImageManipulator: { manipulate: jest.fn() },
  SaveFormat: { JPEG: 'jpeg' },
}));

test.each([
  ['IMG_1.HEIC', 'image/heic', 'small', 'IMG_1.jpg', 'image/jpeg'],
  ['Афиша', undefined, 'small', 'Афиша.jpg', 'image/jpeg'],
  ['cat.gif', 'image/gif', 'original', 'cat.gif', 'image/gif'],
  ['hi.webp', 'image/*', 'original', 'hi.webp', 'image/*'],
])('a shared %s arrives small, unless it would lose more than size', async (...row) => {
  const [name, mimeType, uri, nameNow, typeNow] = row;
  const release = jest.fn();
  const saveAsync = async ({ compress = 1 }) => ({ uri: compress === 0.8 ? 'small' : 'large' });
  const context = { renderAsync: async () => ({ saveAsync, release }), release };
  jest.mocked(ImageManipulator.manipulate).mockReturnValue(context as never);
  const compressed = await compressPicture({ uri: 'original', name, mimeType });
  expect(compressed).toEqual({ uri, name: nameNow, mimeType: typeNow });
});
