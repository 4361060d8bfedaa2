import { refusalStatus } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import { hasOwnContent, isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { inTurn } from '@/platform/store/inTurn';
import { readWork, replaceWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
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
    const what = await getFresh(edits.id).then(
      ({ status }) => status === 'sent' && 'Пост вышел без ваших последних правок',
      (error) => refusalStatus(error) === 404 && 'Запись с вашими правками удалили',
    );
    if (!what) continue;
    await replaceWork(place, edits.id, draftOf(edits));
    toast.info(`${what}. Они ждут под кнопкой «+»`, undefined, 10_000);
  }
}

const draftOf = ({ base, changes, media }: UnsavedEdits): CreativityDraftBackup => ({
  ...newDraft(),
  id: generateUuidv7(),
  text: changes.text ?? decodeUrlsForEditing(base.post_text),
  attachments: changes.attachments ?? base.post_attachments,
  targetGroup: changes.target_group ?? base.target_group ?? null,
  media,
});
