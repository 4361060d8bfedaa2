/*
 * Goes through the unsaved edits stored in one draft store and asks the service what has become of
 * each post. Edits that a sent post already contains are deleted; those it lacks, or whose post
 * answers 404, are replaced by a composer draft, and a toast tells the user. Runs for the same
 * store key go one after another, so two of them don't convert the same edits twice.
 */
import { clientErrorStatus } from '@/core/api/outcome';
import { toast } from '@/core/toast';
import { type DraftStore, deleteDraft, readDrafts, replaceDraft } from '@/drafts/draftStore';
import { hasOwnContent, isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { omitApplied } from '@/garage/data/writes/garagePatch';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import { decodeUrlsForEditing } from '@/ui/format/decodeUrlsInText';
import { newDraft } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';

/**
 * The garage no longer shows a post that was deleted or went out while edits of it waited on this phone.
 * They become a new post.
 */
export const rescueLostEdits = (place: DraftStore, api: Pick<GarageApi, 'getFresh'>) =>
  runSerially(`${place.key} rescue`, () => rescue(place, api));

async function rescue(place: DraftStore, { getFresh }: Pick<GarageApi, 'getFresh'>) {
  for (const edits of (await readDrafts(place)).filter(isUnsavedEdits)) {
    if (!hasOwnContent(edits)) continue;
    // A falsy result means that nothing is certain: the post exists but isn't sent, or the request
    // failed with something other than 404, such as a lost connection. The edits then stay as they
    // are for a later run.
    const what = await getFresh(edits.id).then(
      (post) => post.status === 'sent' && (isPartOf(post, edits) ? SAVED : LEFT_OUT),
      (error) => clientErrorStatus(error) === 404 && 'Запись с вашими правками удалили',
    );
    if (what === SAVED) await deleteDraft(place, edits.id);
    if (!what || what === SAVED) continue;
    // Stored before the toast, so that the user is told of a draft only once it exists.
    await replaceDraft(place, edits.id, draftOf(edits));
    toast.info(`${what}. Они ждут под кнопкой «+»`, undefined, 10_000);
  }
}

/**
 * Only compared with, never shown; the other outcomes are the opening words of the toast.
 */
const SAVED = 'saved';
const LEFT_OUT = 'Пост вышел без ваших последних правок';

/** The app can end before it hears that they were saved. */
const isPartOf = (post: GarageItem, { changes, media }: UnsavedEdits) =>
  !hasOwnContent({ changes: omitApplied(changes, post), media });

/**
 * Unchanged fields come from the post as it was when edited: with only the text changed, the draft
 * keeps the base attachments. A text the user has emptied stays empty, because `??` doesn't
 * replace ''. The new id separates the draft from the old post.
 */
const draftOf = ({ base, changes, media }: UnsavedEdits): CreativityDraftBackup => ({
  ...newDraft(),
  id: generateUuidv7(),
  text: changes.text ?? decodeUrlsForEditing(base.post_text),
  attachments: changes.attachments ?? base.post_attachments,
  targetGroup: changes.target_group ?? base.target_group ?? null,
  media,
});
