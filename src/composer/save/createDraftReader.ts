import { isSameValue } from '@/garage/data/writes/garagePatch';
import type { GarageUpdate } from '@/records/posts/garage';
import type { OpenDraft } from '../draft/createOpenDraft';
import type { PendingRequest } from '../recovery/draftBackups';
import { buildPostPayload } from './buildPostPayload';
import { toGarageUpdate } from './saveRules';
import { getRewordedLine, sourceProblem } from './sourceLine';

export type DraftReader = ReturnType<typeof createDraftReader>;

/** Reads the open draft in the formats that the service takes. */
export function createDraftReader({ store, text, host, target }: OpenDraft) {
  function buildPayload(immediate: boolean, delaySeconds: number) {
    const { draft, targetGroup } = store.getState();
    // Only a source that the post doesn't show can be too long here. The service would refuse it all the same.
    const isSourceLeftOut = sourceProblem(draft) !== null;
    return buildPostPayload({
      ...draft,
      ...draft.editorOptions,
      text: text.read(),
      targetId: target()?.group_id ?? targetGroup ?? '',
      immediate,
      delaySeconds,
      sourceUrl: isSourceLeftOut ? null : draft.sourceUrl,
      sourceTemplate: isSourceLeftOut ? null : getRewordedLine(draft, host()),
      sourceGroupName: draft.authorName,
    });
  }

  /** In the fields of the stored post, to compare the two. */
  const toUpdate = () => toGarageUpdate(buildPayload(false, 0), store.getState().draft);

  /** What the user has changed since the post was sent. */
  function getChangesSince({ sent }: PendingRequest): GarageUpdate {
    const { scheduled_at, ...now } = toUpdate();
    // Without the right to schedule the stored time stays as it is.
    const all = host().canPublish ? { ...now, scheduled_at } : now;
    const changed = Object.entries(all).filter(
      ([key, value]) => !isSameValue(value, sent[key as keyof GarageUpdate]),
    );
    return Object.fromEntries(changed);
  }

  /** The composer now holds a different post, not an edited version of the one that was sent. */
  function isDifferentPost({ sent }: PendingRequest): boolean {
    // A story can be sent without a text, and is told by its photos then.
    const isSameStory =
      !sent.text && isSameValue(sent.attachments, store.getState().draft.attachments);
    return !isSameStory && !isSimilarText(sent.text, text.read());
  }

  return { buildPayload, toUpdate, getChangesSince, isDifferentPost };
}

const splitWords = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];

/** The length of the common prefix. */
function commonStart(a: string, b: string): number {
  let length = 0;
  while (length < a.length && a[length] === b[length]) length += 1;
  return length;
}

const backwards = (text: string) => Array.from(text).reverse().join('');

/**
 * Whether a text is an edited version of the one before, or a new one. They must share a third of the shorter
 * one. Neither mistake is harmless: an edit taken for a new text leads to a second post, a new text taken for
 * an edit overwrites the first.
 */
function isSimilarText(before = '', now = ''): boolean {
  const [a, b] = [before.trim(), now.trim()];
  if (a === b) return true;
  const ends = commonStart(a, b) + commonStart(backwards(a), backwards(b));
  if (ends * 3 >= Math.min(a.length, b.length) && ends > 0) return true;
  const known = new Set(splitWords(a));
  const words = splitWords(b);
  const shared = words.filter((word) => known.has(word)).length;
  return shared > 0 && shared * 3 >= Math.min(known.size, words.length);
}
