import type { DraftStore } from '@/drafts/draftStore';
import { findPublication } from '@/garage/data/writes/publishPost';
import { loadDraftBackups } from '../recovery/draftBackups';
import { readSaveReply } from './saveRules';
import { sourceUsed } from './sourceUsed';

/** The app can end before it hears that a post was made; the link behind it must not be sent again. */
export async function tellUsedSources(place: DraftStore): Promise<void> {
  for (const { sourceUrl, request } of await loadDraftBackups(place)) {
    if (!sourceUrl || !request) continue;
    const post = await findPublication(request.id).catch(() => null);
    if (post && readSaveReply(post, request).kind !== 'failed') sourceUsed.fire(sourceUrl);
  }
}
