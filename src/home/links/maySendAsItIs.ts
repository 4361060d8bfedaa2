/*
 * Compares the posts behind the links with the sources of the stored drafts and asks the user only
 * if one matches; true means that sending may go on.
 */
import { readDrafts } from '@/drafts/draftStore';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { showConfirm } from '@/ui/showConfirm';
import type { LinkSlot } from './LinkSlot';
import { postOf } from './linkType';

/** Asks when a post begun from one of the links still waits in the composer: both would go out. */
export async function maySendAsItIs(slots: readonly LinkSlot[]): Promise<boolean> {
  const opened = slots.filter(({ isInComposer }) => isInComposer).map(({ text }) => postOf(text));
  // Without a marked slot the drafts needn't be read at all.
  if (opened.length === 0) return true;
  const drafts = (await readDrafts(personalDraftStore())) as Partial<CreativityDraft>[];
  // The mark alone isn't enough, since its draft may no longer be stored. Both sides go through
  // postOf, so posts are compared and not spellings of an address.
  if (!drafts.some(({ sourceUrl }) => sourceUrl && opened.includes(postOf(sourceUrl)))) return true;
  const which = slots.length > 1 ? 'Пост по одной из ссылок' : 'Этот пост';
  return showConfirm({
    title: 'Разместить как в источнике?',
    message: `${which} уже открыт в «Креативе». Отсюда он выйдет без ваших правок, а черновик останется.`,
    yes: 'Разместить',
  });
}
