import { launchImageLibraryAsync } from 'expo-image-picker';
import { pickFromGallery } from './imagePicker';

jest.mock('expo-image-picker');
jest.mock('@/platform/files/compressPicture', () => ({
  LONGEST_SIDE: 2560,
  compressPicture: async () => ({ uri: 'file:///cache/ImageManipulator/1.jpg' }),
}));

test.each([
  ['image', 'IMG_1.HEIC', 'image/heic', 'IMG_1.jpg', 'image/jpeg'],
  ['image', 'Афиша v1.2.png', 'image/png', 'Афиша v1.2.png', 'image/png'],
  ['video', 'clip.webm', 'video/webm', 'clip.webm', 'video/webm'],
] as const)(
  'a picked %s called %s goes by what it is now',
  async (type, fileName, was, name, is) => {
    const asset = { uri: 'file:///cache/ImagePicker/1', width: 1, height: 1, type, fileName };
    const picked = { canceled: false as const, assets: [{ ...asset, mimeType: was }] };
    jest.mocked(launchImageLibraryAsync).mockResolvedValue(picked);
    expect(await pickFromGallery()).toMatchObject([{ name, mimeType: is }]);
  },
);

test('a photo that was scaled down leaves no large copy in the cache', async () => {
  const uri = 'file:///cache/ImagePicker/1.jpeg';
  testDevice.files.set(uri, 'photo');
  const asset = { uri, width: 4000, height: 3000, type: 'image' as const };
  const picked = { canceled: false as const, assets: [asset] };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue(picked);
  const small = [{ uri: 'file:///cache/ImageManipulator/1.jpg' }];
  expect(await pickFromGallery({ isForVk: true })).toMatchObject(small);
  expect(testDevice.files.has(uri)).toBe(false);
});
