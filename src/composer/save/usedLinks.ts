import { createEvent } from '@/core/events/createEvent';
import type { DraftStore } from '@/drafts/draftStore';
import { findPublication } from '@/garage/data/writes/publishPost';
import { loadDraftBackups } from '../recovery/draftBackups';
import { readSaveReply } from './saveRules';

/** Fired when a post that was opened from this link has been saved or published. */
export const linkUsed = createEvent<[link: string]>();

/** After a restart: fires `linkUsed` for posts that were created although their reply was lost. */
export async function reportUsedLinks(draftStore: DraftStore): Promise<void> {
  for (const { link, request } of await loadDraftBackups(draftStore)) {
    if (!link || !request) continue;
    const post = await findPublication(request.id).catch(() => null);
    if (post && readSaveReply(post, request).kind !== 'failed') linkUsed.fire(link);
  }
}
