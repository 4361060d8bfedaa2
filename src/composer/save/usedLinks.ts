import { createEvent } from '@/core/events/createEvent';
import type { DraftStore } from '@/drafts/draftStore';
import { findPublication } from '@/garage/data/writes/publishPost';
import { loadDraftBackups } from '../recovery/draftBackups';
import { readSaveReply } from './saveRules';

/** Fired when a post imported from this address was saved or published. */
export const sourceUsed = createEvent<[address: string]>();

/** After a restart: fires `sourceUsed` for posts that were created although their reply was lost. */
export async function reportUsedSources(draftStore: DraftStore): Promise<void> {
  for (const { sourceUrl, request } of await loadDraftBackups(draftStore)) {
    if (!sourceUrl || !request) continue;
    const post = await findPublication(request.id).catch(() => null);
    if (post && readSaveReply(post, request).kind !== 'failed') sourceUsed.fire(sourceUrl);
  }
}
