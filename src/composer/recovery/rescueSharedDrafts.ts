import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { SharedGarageEvent } from '@/garage/data/team/sharedGarageAccess';
import { sharedGarageDraftStorageKey } from '@/garage/data/team/sharedGarageDraftStorage';
import { newDraft } from '../draft/composerDraft';
import { loadDraftBackups, saveDraftBackup } from './draftBackups';

/** What was written for a team's garage and never saved becomes one's own draft when access ends. */
export async function rescueSharedDrafts({ type, lease }: SharedGarageEvent): Promise<void> {
  if (type !== 'revoke' && type !== 'fallback') return;
  // They are deleted right after this event, in the same queue.
  const key = sharedGarageDraftStorageKey(lease);
  const left = await loadDraftBackups({ key, isCurrent: () => true });
  for (const { id, text } of left) {
    if (!text.trim()) continue;
    const draft = { ...newDraft(), id, text, targetGroup: null, media: { uploads: [] } };
    await saveDraftBackup(draft, personalDraftStore());
  }
}
