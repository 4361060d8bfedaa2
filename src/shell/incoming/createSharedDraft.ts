import { newDraft } from '@/composer/draft/composerDraft';
import { saveDraftBackup } from '@/composer/recovery/draftBackups';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { compressPicture } from '@/platform/files/compressPicture';
import { hashFile, storeFile } from '@/platform/files/storedFile';
import type { SharedContentItem } from '@/platform/sharedContent';
import { FULL_TEXT, MAX_ATTACHMENTS } from '@/post/media/mediaState';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { decodeUrlsForEditing } from '@/ui/format/decodeUrlsInText';

/** After this long without a sign the share would seem lost. */
const SLOW_MS = 1000;

/**
 * Creates a draft from shared text and pictures and saves it on the device. Undefined if none of it can
 * be used.
 */
export async function createSharedDraft(
  sharedText: string,
  items: SharedContentItem[],
): Promise<CreativityDraft | undefined> {
  const draftStore = personalDraftStore();
  const text = decodeUrlsForEditing(sharedText);
  const pictures = items.filter(({ mimeType }) => mimeType?.startsWith('image/'));
  const kept: (DraftUpload | undefined)[] = [];
  const notice = setTimeout(() => toast.info('Готовим фото…'), SLOW_MS);
  // One at a time: compressing takes the memory of the whole picture.
  for (const picture of pictures.slice(0, MAX_ATTACHMENTS)) {
    kept.push(await copyPicture(picture, kept.length));
  }
  clearTimeout(notice);
  const uploads = kept.filter((upload) => upload !== undefined);
  if (uploads.length < kept.length)
    toast.error('Не удалось прочитать фото. Поделитесь ими ещё раз');
  else if (pictures.length > MAX_ATTACHMENTS) toast.info(FULL_TEXT);
  else if (pictures.length === 0 && !text)
    toast.error('Из этого не сделать пост. Поделитесь текстом или фото');
  if (uploads.length === 0 && !text) return undefined;
  const id = generateUuidv7();
  const handed = { text, media: uploads.length };
  const draft = { ...newDraft(), id, text, media: { uploads }, targetGroup: null, handed };
  await saveDraftBackup(draft, draftStore);
  return { id, text };
}

/** Copies a shared picture, since Android deletes the shared files once they are received. */
async function copyPicture(
  { contentUri, mimeType, name }: SharedContentItem,
  position: number,
): Promise<DraftUpload | undefined> {
  if (!contentUri) return undefined;
  const id = generateUuidv7();
  try {
    const shared = { uri: contentUri, mimeType, name };
    const file = await compressPicture(shared).catch((error) => {
      logFailure('Shared picture not compressed:', error);
      return shared;
    });
    const uri = await storeFile(id, file.uri);
    const digest = await hashFile(uri).catch(() => undefined);
    return { id, position, kind: 'photo', file: { ...file, uri }, digest };
  } catch (error) {
    logFailure('Shared picture not kept:', error);
    return undefined;
  }
}
