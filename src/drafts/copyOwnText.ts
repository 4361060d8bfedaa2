import { getDraftKey } from '@/core/session/draftKeys';
import { readClipboard, writeClipboard } from '@/platform/clipboard';

let copied: { owner?: string; texts: string[] } = { texts: [] };
let copying = Promise.resolve();

const join = (texts: readonly string[]) => texts.join('\n\n');

/** Copies a text of the user that the app can't keep. His earlier ones that still wait in the clipboard stay in it. */
export function copyOwnText(text: string): Promise<void> {
  // Like a draft it stays his own when the service ends the session.
  const owner = getDraftKey('copied');
  const copy = copying.then(async () => {
    const earlier = copied.owner === owner ? copied.texts : [];
    const all = join(earlier);
    const isWaiting = all !== '' && (await readClipboard().catch(() => all)) === all;
    const texts = [...(isWaiting ? earlier.filter((each) => !text.includes(each)) : []), text];
    await writeClipboard(join(texts));
    copied = { owner, texts };
  });
  // Several can come at once, such as when a team's access ends.
  copying = copy.catch(() => {});
  return copy;
}
