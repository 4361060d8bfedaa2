/*
 * Moves drafts from an old storage key into the person's present list of work, converting each to
 * the present shape and attaching its unfinished uploads. The old key is deleted last, after the
 * new list has been read back, so an interrupted run can be repeated from the same source.
 */
import { accountStorageKey } from '@/core/session/accountSession';
import { personalWorkPlace } from '@/garage/data/workPlaceOf';
import { deleteDeviceItem, getDeviceItem } from '@/platform/store/deviceStore';
import { type KeptUpload, withFiles } from '@/post/media/unfinishedMedia';
import { type ComposerDraft, newDraft } from '../draft/composerDraft';
import { loadDraftBackups, saveDraftBackup } from './draftBackups';

type OldDraft = Partial<ComposerDraft> & {
  creationDraftId: string;
  text: string;
  savedTargetGroup?: string | null;
  openRequest?: { id: string; immediate: boolean };
  savedAt?: number;
};

type OldUploads = Record<string, { uploads?: KeptUpload[] }>;

/** Drafts kept before they belonged to the person: for this sign-in, with their files in a list of their own. */
export async function takeOverOldDrafts(): Promise<void> {
  const key = accountStorageKey('@creativity_draft_backup');
  const place = personalWorkPlace();
  const stored = await getDeviceItem(key);
  if (!stored) return;
  const ids: string[] = [];
  const uploads = read<OldUploads>(await getDeviceItem('unfinished_uploads')) ?? {};
  // The stored value may be one draft or a list; flat() makes a list of both, and unreadable JSON
  // gives an empty one.
  for (const old of [read<OldDraft | OldDraft[]>(stored) ?? []].flat()) {
    if (typeof old?.text !== 'string' || !old.creationDraftId) continue;
    const { creationDraftId: id, text, savedTargetGroup, openRequest, savedAt = 0 } = old;
    // Only usable records are counted, so a damaged one doesn't keep the old key from being
    // deleted below.
    ids.push(id);
    const draft = { ...newDraft(), ...old };
    // Rebuilds what an open request had sent from the draft itself, as the old record holds only
    // the request's id and whether it was immediate.
    const sent = { text: text.trim(), attachments: draft.attachments };
    const targetGroup = savedTargetGroup ?? null;
    await saveDraftBackup(
      {
        ...draft,
        id,
        text,
        targetGroup,
        media: { uploads: await withFiles(uploads[id]?.uploads ?? []) },
        request: openRequest && {
          ...openRequest,
          sentAt: savedAt,
          sent: targetGroup ? { ...sent, target_group: targetGroup } : sent,
        },
      },
      place,
    );
  }
  const kept = await loadDraftBackups(place);
  // If even one id is missing from the new list, the old key stays and the next call tries again.
  // With no usable records the check holds, and the key is deleted.
  if (ids.every((id) => kept.some((draft) => draft.id === id))) await deleteDeviceItem(key);
}

function read<T>(stored: string | null): T | undefined {
  try {
    // A missing value is parsed as 'null', so absent, null and damaged input all come out as
    // undefined.
    return JSON.parse(stored ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}
