import { AxiosError, isAxiosError, isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateReply } from '@/core/api/validateReply';
import { wasRefused } from '@/core/api/writeOutcome';
import {
  type BanTerm,
  GUARD_NAME_MAX,
  GUARD_TEXT_MAX,
  type GuardEvent,
} from '@/records/settings/guard';
import { readGuardEvent } from '@/records/settings/guardReader';
import { loadEvents } from './guardEvents';
import { guardBase } from './guardPaths';

/** A comment of a community's wall, and its author. */
export type BannedComment = {
  gid: string;
  commentId: number;
  postId: number;
  fromId: number;
  fromName: string;
  text: string;
};

const deletions = createOnceRunner('deletions_with_ban');

const WAIT_MS = 6000;

/**
 * The outcome is unknown: the request was sent, but the journal doesn't tell how it ended. The author may be
 * banned even if the comment is still there.
 */
export class NoOutcomeError extends AxiosError {}

/**
 * Deletes a comment and bans its author in one request. After a lost reply the journal's event tells the
 * outcome; without an event it throws a `NoOutcomeError`.
 */
export async function deleteAndBan(
  { gid, commentId, postId, fromId, fromName, text }: BannedComment,
  term: BanTerm,
): Promise<GuardEvent> {
  const ids = { comment_id: commentId, post_id: postId };
  // A restored event belongs to an earlier deletion.
  const isOutcome = ({ source, action, comment_id, object_id }: GuardEvent) =>
    source === 'wall' &&
    comment_id === commentId &&
    object_id === postId &&
    !['pending', 'restored'].includes(action);
  const body = {
    ...ids,
    from_id: fromId,
    term,
    from_name: cutCharacters(fromName.trim(), GUARD_NAME_MAX) || null,
    text: cutCharacters(text, GUARD_TEXT_MAX) || null,
  };
  return deletions
    .create<GuardEvent, GuardEvent, typeof ids>(`${gid}_${commentId}`, {
      send: async () => {
        const { data } = await api.post(`${guardBase(gid)}/comments/delete-and-ban`, body);
        const event = validateReply<GuardEvent>(data, readGuardEvent);
        if (event.action === 'pending') throw new NoOutcomeError();
        return event;
      },
      load: async () => (await loadEvents(gid)).items,
      body: ids,
      isCreatedFrom: isOutcome,
      waitMs: WAIT_MS,
    })
    .catch((error) => {
      // Only the journal is fetched with GET, and that happens before the request is sent.
      const isSent = !(isAxiosError(error) && error.config?.method === 'get');
      throw isSent && !isCancel(error) && !wasRefused(error) ? new NoOutcomeError() : error;
    });
}

/** The service counts an emoji as one. */
const cutCharacters = (text: string, max: number) => Array.from(text).slice(0, max).join('');
