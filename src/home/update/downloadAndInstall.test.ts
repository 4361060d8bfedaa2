import { AppState } from 'react-native';
import { deleteApk, downloadApk, isOwnApk, openApk } from '@/platform/apkInstaller';
import { downloadAndInstall } from './downloadAndInstall';

jest.mock('@/platform/apkInstaller');
const download = jest.mocked(downloadApk);
const isOwn = jest.mocked(isOwnApk);

const address = 'https://service.example/new.apk';
const install = () => downloadAndInstall(address, 'razude-v../1.1.0.apk');
const name = 'razude-v..1.1.0.apk';

beforeEach(() => {
  jest.resetAllMocks();
  download.mockResolvedValue();
  isOwn.mockResolvedValue(true);
  jest.mocked(deleteApk).mockResolvedValue();
});

test('two presses load one file, which is opened once the app is in front', async () => {
  AppState.currentState = 'background';
  const both = Promise.all([install(), downloadAndInstall(address, 'razude-v1.2.0.apk')]);
  await new Promise(setImmediate);
  expect(download.mock.calls).toEqual([[address, name]]);
  expect(openApk).not.toHaveBeenCalled();
  AppState.currentState = 'active';
  for (const [, listener] of jest.mocked(AppState.addEventListener).mock.calls) listener('active');
  await both;
  expect(jest.mocked(openApk).mock.calls).toEqual([[name]]);
});

test.each([
  ['breaks off', 'Software caused connection abort', /нет связи с сервером/],
  ['is refused', 'Unable to download a file: response has status: 404', /сервер ответил 404/],
  ['fills the phone', 'write failed: ENOSPC (No space left on device)', /не хватает места/],
])('a download that %s leaves nothing behind and says why', async (_, reason, text) => {
  download.mockRejectedValue(new Error(reason));
  await expect(install()).rejects.toThrow(text);
  expect(deleteApk).toHaveBeenCalledWith(name);
});

test('a package of another app is deleted, not installed', async () => {
  isOwn.mockResolvedValue(false);
  await expect(install()).rejects.toThrow('Вместо обновления пришёл другой файл');
  expect(deleteApk).toHaveBeenCalledWith(name);
  expect(openApk).not.toHaveBeenCalled();
});
