import type { SharedGarageEvent } from '@/garage/data/shared/sharedGarageAccess';
import {
  queueSharedGarageDraftStorage,
  sharedGarageDraftStorageKey,
} from '@/garage/data/shared/sharedGarageDraftStorage';
import { getDeviceItem } from '@/platform/deviceStore';
import { newDraft } from './composerDraft';
import { personalDrafts, readBackups, saveDraftBackup } from './draftBackups';

/** What was written for a team's garage and never saved becomes one's own draft when access ends. */
export function rescueSharedDrafts({ type, lease }: SharedGarageEvent): void {
  if (type !== 'revoke' && type !== 'fallback') return;
  const key = sharedGarageDraftStorageKey(lease);
  // The backups are deleted right after this event, in the same queue.
  queueSharedGarageDraftStorage(key, async () => {
    for (const { creationDraftId, text } of readBackups(await getDeviceItem(key))) {
      if (!text.trim()) continue;
      const draft = { ...newDraft(), creationDraftId, text };
      await saveDraftBackup(
        { ...draft, savedTargetGroup: null, scheduleCreated: false },
        personalDrafts(lease.account),
      );
    }
  }).catch((error: Error) => {
    console.warn('Drafts of a team’s garage not rescued:', error?.message);
  });
}
