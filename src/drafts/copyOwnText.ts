import { readClipboard, writeClipboard } from '@/platform/clipboard';

let copied: string[] = [];
let copying = Promise.resolve();

const join = (texts: readonly string[]) => texts.join('\n\n');

/** Copies a text of the user that the app can't keep. Earlier ones that still wait in the clipboard stay in it. */
export function copyOwnText(text: string): Promise<void> {
  const copy = copying.then(async () => {
    const all = join(copied);
    const isWaiting = all !== '' && (await readClipboard().catch(() => all)) === all;
    const others = isWaiting ? copied.filter((each) => !text.includes(each)) : [];
    await writeClipboard(join([...others, text]));
    copied = [...others, text];
  });
  // Several can come at once, such as when a team's access ends.
  copying = copy.catch(() => {});
  return copy;
}
