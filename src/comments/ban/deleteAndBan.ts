import { AxiosError, isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { wasRefused } from '@/core/api/outcome';
import { pollUntil } from '@/core/api/pollUntil';
import { validateReply } from '@/core/api/validateReply';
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
 * Deletes a comment and bans its author in one request. Without a reply its event in the journal tells how it
 * ended; where there is none, the outcome is unknown.
 */
export async function deleteAndBan(
  { gid, commentId, postId, fromId, fromName, text }: BannedComment,
  term: BanTerm,
): Promise<GuardEvent> {
  const ids = { comment_id: commentId, post_id: postId };
  const load = async () => (await loadEvents(gid)).items;
  const isOfComment = (event: GuardEvent) =>
    event.source === 'wall' && event.comment_id === commentId && event.object_id === postId;
  const body = {
    ...ids,
    from_id: fromId,
    term,
    from_name: cutCharacters(fromName.trim(), GUARD_NAME_MAX) || null,
    text: cutCharacters(text, GUARD_TEXT_MAX) || null,
  };
  const event = await deletions
    .create<GuardEvent, GuardEvent, typeof ids>(`${gid}_${commentId}`, {
      send: async () => {
        const { data } = await api.post(`${guardBase(gid)}/comments/delete-and-ban`, body);
        return validateReply<GuardEvent>(data, readGuardEvent);
      },
      load,
      body: ids,
      isCreatedFrom: isOfComment,
      waitMs: WAIT_MS,
    })
    .catch((error) => {
      throw isCancel(error) || wasRefused(error) ? error : createUnknownError();
    });
  if (event.action !== 'pending') return event;
  const finished = await pollUntil(
    async () => (await load()).find(({ id, action }) => id === event.id && action !== 'pending'),
    { everyMs: 1500, forMs: WAIT_MS },
  );
  if (!finished) throw createUnknownError();
  return finished;
}

/** Like a lost reply, it leaves open what has happened. */
const createUnknownError = () => new AxiosError('The journal has no outcome of the deletion');

/** The service counts an emoji as one. */
const cutCharacters = (text: string, max: number) => Array.from(text).slice(0, max).join('');
