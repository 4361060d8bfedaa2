import { readClipboard, writeClipboard } from '@/platform/clipboard';

let copied = '';

/** Copies a text of the user that the app can't keep. An earlier one that still waits in the clipboard stays in it. */
export async function copyOwnText(text: string): Promise<void> {
  const isWaiting = copied !== '' && (await readClipboard().catch(() => copied)) === copied;
  const all = isWaiting && !text.includes(copied) ? `${copied}\n\n${text}` : text;
  await writeClipboard(all);
  copied = all;
}
