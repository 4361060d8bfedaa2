import { CanceledError } from 'axios';
import {
  type AccountSession,
  accountStorageKey,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import { isSharedGarageLeaseCurrent } from '@/garage/data/shared/sharedGarageAccess';
import {
  awaitSharedGarageDraftWrites,
  queueSharedGarageDraftStorage,
  sharedGarageDraftStorageKey,
} from '@/garage/data/shared/sharedGarageDraftStorage';
import type { SharedGarageLease } from '@/garage/data/shared/sharedGarageLease';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/deviceStore';
import { type ComposerDraft, newDraft, newEditorOptions } from './composerDraft';
import { pickOrdDraftFields } from './ordDraftFields';

/** The service makes one post of it, however often it is sent. */
export type OpenRequest = {
  id: string;
  immediate: boolean;
  /** Of the draft as it was sent. */
  signature: string;
};

/** An unsaved draft as the device keeps it. */
export type CreativityDraftBackup = ComposerDraft & {
  /** Tells the draft apart from others, in whichever composer it is open. */
  creationDraftId: string;
  text: string;
  /** The garage item that the draft has been saved as. */
  savedGarageId?: string;
  savedGarageRevision?: number;
  /** The draft's own community; without one it goes to the account's active community. */
  savedTargetGroup: string | null;
  scheduleCreated: boolean;
  /** A request that had no known outcome yet. */
  openRequest?: OpenRequest;
  savedAt: number;
};

type Backups = readonly CreativityDraftBackup[];

/** The drafts that several composers have left, the newest last; each has a place of its own. */
export function withBackup(kept: Backups, backup: CreativityDraftBackup): Backups {
  return [...withoutBackup(kept, backup.creationDraftId), backup];
}

export const withoutBackup = (kept: Backups, draftId: string): Backups =>
  kept.filter(({ creationDraftId }) => creationDraftId !== draftId);

/** What is stored can be damaged, or come from an older version of the app. */
export function readBackups(stored: string | null): CreativityDraftBackup[] {
  if (!stored) return [];
  try {
    const records: unknown = JSON.parse(stored);
    return (Array.isArray(records) ? records : [records]).flatMap(readBackup);
  } catch {
    return [];
  }
}

function readBackup(record: Partial<CreativityDraftBackup> | null): CreativityDraftBackup[] {
  if (typeof record?.text !== 'string' || !record.creationDraftId) return [];
  return [
    {
      ...newDraft(),
      ...record,
      text: record.text,
      creationDraftId: record.creationDraftId,
      isAd: record.isAd === true,
      ordFields: pickOrdDraftFields(record.ordFields ?? {}),
      editorOptions: { ...newEditorOptions(), ...record.editorOptions },
      savedTargetGroup: record.savedTargetGroup ?? null,
      scheduleCreated: record.scheduleCreated === true,
      savedAt: record.savedAt ?? 0,
    },
  ];
}

/** Where the drafts of one garage are kept, for as long as it is this user's to write in. */
export type DraftPlace = { key: string; isCurrent: () => boolean };

export const personalDrafts = (owner: AccountSession): DraftPlace => ({
  key: accountStorageKey('@creativity_draft_backup', owner.id),
  isCurrent: () => isAccountSessionCurrent(owner),
});

export const sharedDrafts = (lease: SharedGarageLease): DraftPlace => ({
  key: sharedGarageDraftStorageKey(lease),
  isCurrent: () => isSharedGarageLeaseCurrent(lease),
});

function check({ isCurrent }: DraftPlace) {
  if (!isCurrent()) throw new CanceledError('Draft context changed');
}

function warn(what: string, error: unknown) {
  console.warn(`draftBackup: ${what}`, (error as Error | undefined)?.message);
}

function changeBackups(place: DraftPlace, change: (kept: Backups) => Backups): Promise<void> {
  const { key } = place;
  return queueSharedGarageDraftStorage(key, async () => {
    check(place);
    const kept = readBackups(await getDeviceItem(key));
    check(place);
    const next = change(kept);
    if (next.length > 0) await setDeviceItem(key, JSON.stringify(next));
    else if (kept.length > 0) await deleteDeviceItem(key);
  });
}

export async function saveDraftBackup(
  backup: Omit<CreativityDraftBackup, 'savedAt'>,
  place: DraftPlace,
): Promise<void> {
  await changeBackups(place, (kept) => withBackup(kept, { ...backup, savedAt: Date.now() })).catch(
    (error) => warn('не удалось сохранить черновик', error),
  );
}

/** The draft that was left last. */
export async function loadDraftBackup(place: DraftPlace): Promise<CreativityDraftBackup | null> {
  try {
    await awaitSharedGarageDraftWrites(place.key);
    check(place);
    const stored = await getDeviceItem(place.key);
    check(place);
    return readBackups(stored).at(-1) ?? null;
  } catch (error) {
    warn('не удалось прочитать черновик', error);
    return null;
  }
}

export async function clearDraftBackup(draftId: string, place: DraftPlace): Promise<void> {
  await changeBackups(place, (kept) => withoutBackup(kept, draftId)).catch((error) =>
    warn('не удалось очистить черновик', error),
  );
}
