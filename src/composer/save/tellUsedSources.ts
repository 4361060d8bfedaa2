import { findPublication } from '@/garage/data/writes/publishPost';
import type { WorkPlace } from '@/post/unsaved/unsavedWork';
import { loadDraftBackups } from '../kept/draftBackups';
import { readSaveReply } from './saveRules';
import { sourceUsed } from './sourceUsed';

/** The app can end before it hears that a post was made; the link behind it must not be sent again. */
export async function tellUsedSources(place: WorkPlace): Promise<void> {
  for (const { sourceUrl, request } of await loadDraftBackups(place)) {
    if (!sourceUrl || !request) continue;
    const post = await findPublication(request.id).catch(() => null);
    if (post && readSaveReply(post, request).kind !== 'failed') sourceUsed.fire(sourceUrl);
  }
}
