import { captureAccountSession } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/deviceStore';
import { inTurn } from '@/platform/inTurn';
import { deleteKeptFile, findKeptFile } from '@/platform/keptFile';
import type { PickedFile } from '@/platform/pickedFile';
import type { UploadKind } from './mediaState';

const KEY = 'unfinished_uploads';
const LONGEST_KEPT = 7 * 24 * 60 * 60 * 1000;

export type KeptUpload = {
  id: string;
  kind: UploadKind;
  file: PickedFile;
  digest?: string;
  /** Where it stood among the attachments. */
  place: number;
};

type Draft = { account: string; savedAt: number; uploads: KeptUpload[] };

async function readDrafts(): Promise<Record<string, Draft>> {
  try {
    return JSON.parse((await getDeviceItem(KEY)) ?? '{}');
  } catch {
    return {};
  }
}

/** Remembers what a draft still has to upload; the files themselves are kept already. */
export function saveKeptUploads(draftId: string, uploads: KeptUpload[]): Promise<void> {
  const account = captureAccountSession().id;
  return inTurn(KEY, async () => {
    const drafts = await readDrafts();
    const now = Date.now();
    drafts[draftId] = { account, savedAt: now, uploads };
    for (const [id, draft] of Object.entries(drafts)) {
      const isOld = now - draft.savedAt > LONGEST_KEPT;
      if (isOld) await Promise.all(draft.uploads.map((upload) => deleteKeptFile(upload.id)));
      if (isOld || draft.uploads.length === 0) delete drafts[id];
    }
    await setDeviceItem(KEY, JSON.stringify(drafts));
  });
}

/** What the draft had still to upload when the app was left, as far as the files are there. */
export function loadKeptUploads(draftId: string): Promise<KeptUpload[]> {
  const account = captureAccountSession().id;
  return inTurn(KEY, async () => {
    const draft = (await readDrafts())[draftId];
    if (draft?.account !== account) return [];
    const found = await Promise.all(
      draft.uploads.map(async (upload) => {
        const uri = await findKeptFile(upload.id);
        return uri ? [{ ...upload, file: { ...upload.file, uri } }] : [];
      }),
    );
    return found.flat();
  });
}
