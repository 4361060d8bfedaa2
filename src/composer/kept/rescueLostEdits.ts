/*
 * Goes through the edits kept on the device and asks the service for the current state of each
 * post. Edits that already reached a sent post are dropped, those that can no longer reach their
 * post are replaced by a new draft with a notice, and the rest stay as they are. Runs for one
 * place take turns, so two of them can't turn the same edits into two drafts.
 */
import { refusalStatus } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import { hasOwnContent, isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { withoutLanded } from '@/garage/data/writes/garagePatch';
import { inTurn } from '@/platform/store/inTurn';
import { dropWork, readWork, replaceWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageItem } from '@/records/posts/garage';
import { generateUuidv7 } from '@/records/stamps';
import { decodeUrlsForEditing } from '@/ui/text/decodeUrlsInText';
import { newDraft } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';

/**
 * The garage no longer shows a post that was deleted or went out while edits of it waited on this phone.
 * They become a new post.
 */
export const rescueLostEdits = (place: WorkPlace, api: Pick<GarageApi, 'getFresh'>) =>
  inTurn(`${place.key} rescue`, () => rescue(place, api));

async function rescue(place: WorkPlace, { getFresh }: Pick<GarageApi, 'getFresh'>) {
  for (const edits of (await readWork(place)).filter(isUnsavedEdits)) {
    if (!hasOwnContent(edits)) continue;
    // Gives SAVED, a sentence for the user, or false. False covers a post that is not sent yet and
    // any failure other than a 404, such as a lost connection, so the edits then stay for a later
    // run.
    const what = await getFresh(edits.id).then(
      (post) => post.status === 'sent' && (isPartOf(post, edits) ? SAVED : LEFT_OUT),
      (error) => refusalStatus(error) === 404 && 'Запись с вашими правками удалили',
    );
    if (what === SAVED) await dropWork(place, edits.id);
    if (!what || what === SAVED) continue;
    // The draft takes the place of the edits under their old id, while it has a fresh id of its
    // own.
    await replaceWork(place, edits.id, draftOf(edits));
    toast.info(`${what}. Они ждут под кнопкой «+»`, undefined, 10_000);
  }
}

const SAVED = 'saved';
const LEFT_OUT = 'Пост вышел без ваших последних правок';

/** The app can end before it hears that they were saved. */
const isPartOf = (post: GarageItem, { changes, media }: UnsavedEdits) =>
  !hasOwnContent({ changes: withoutLanded(changes, post), media });

/**
 * Fields that were not edited come from the post as it was when editing began, so the draft is
 * whole even if only the text was changed.
 */
const draftOf = ({ base, changes, media }: UnsavedEdits): CreativityDraftBackup => ({
  ...newDraft(),
  id: generateUuidv7(),
  text: changes.text ?? decodeUrlsForEditing(base.post_text),
  attachments: changes.attachments ?? base.post_attachments,
  targetGroup: changes.target_group ?? base.target_group ?? null,
  media,
});
