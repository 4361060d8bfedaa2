import { readClipboard, writeClipboard } from '@/platform/clipboard';
import { copyOwnText } from './copyOwnText';

test('a second text joins one that waits in the clipboard, but not what the user has copied since', async () => {
  await copyOwnText('Нет товара');
  await copyOwnText('Сайт закрыт');
  expect(await readClipboard()).toBe('Нет товара\n\nСайт закрыт');
  await writeClipboard('Адрес');
  await copyOwnText('Не берёмся');
  expect(await readClipboard()).toBe('Не берёмся');
});
