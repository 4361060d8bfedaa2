import { refusalStatus } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import { isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { readWork, replaceWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
import { generateUuidv7 } from '@/records/stamps';
import { decodeUrlsForEditing } from '@/ui/text/decodeUrlsInText';
import { newDraft } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';

/**
 * The garage no longer shows a post that was deleted or went out while edits of it waited on this phone.
 * They become a new post.
 */
export async function rescueLostEdits(
  place: WorkPlace,
  { getFresh }: Pick<GarageApi, 'getFresh'>,
): Promise<void> {
  for (const edits of (await readWork(place)).filter(isUnsavedEdits)) {
    const { changes, media } = edits;
    if (!changes.text && !changes.attachments && media.uploads.length === 0) continue;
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
