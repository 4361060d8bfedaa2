import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { SharedGarageEvent } from '@/garage/data/team/sharedGarageAccess';
import { teamDraftStore } from '@/garage/data/team/sharedGarageDraftStorage';
import { newDraft } from '../draft/composerDraft';
import { loadDraftBackups, saveDraftBackup } from './draftBackups';

/** When access to a team's garage ends, its unsaved drafts become drafts of the user's own garage. */
export async function recoverTeamDrafts({ type, lease }: SharedGarageEvent): Promise<void> {
  if (type !== 'revoke' && type !== 'fallback') return;
  // Read first: right after this event the team's drafts are deleted, in the same queue.
  const left = await loadDraftBackups({ ...teamDraftStore(lease), isCurrent: () => true });
  for (const { id, text } of left) {
    if (!text.trim()) continue;
    const draft = { ...newDraft(), id, text, targetGroup: null, media: { uploads: [] } };
    await saveDraftBackup(draft, personalDraftStore());
  }
}
