import { randomUUID } from 'node:crypto';
import type { GuardEvent } from '@/records/settings/guard';
import { liftBan } from '../vk/bans';
import { getVk } from '../vk/getVk';
import { removeComment } from '../vk/methods/comments';
import type { KeptComment } from '../vk/vkRecords';
import { type Account, perAccount } from '../world';

/** An event together with its comment, so that the comment can be restored. */
export type KeptEvent = GuardEvent & { comment?: KeptComment };

export const getJournal = perAccount(({ data }) =>
  ((data.guardEvents ?? []) as Partial<KeptEvent>[]).map(keptEvent),
);

const keptEvent = (fields: Partial<KeptEvent>): KeptEvent => ({
  id: randomUUID(),
  group_id: '',
  source: 'wall',
  comment_id: 0,
  object_id: 0,
  from_id: 0,
  from_name: null,
  text: '',
  rule: 'manual',
  matched: null,
  action: 'deleted',
  error: null,
  ban_term: null,
  reply_comment_id: null,
  reply_error: null,
  created_at: new Date().toISOString(),
  ...fields,
});

/** The events of one community, newest first. */
export const listEvents = (account: Account, group: number) =>
  getJournal(account)
    .filter(({ group_id }) => group_id === String(group))
    .sort((a, b) => b.created_at.localeCompare(a.created_at));

export function addEvent(account: Account, fields: Partial<KeptEvent>) {
  const event = keptEvent(fields);
  getJournal(account).push(event);
  return event;
}

/** The event as the service sends it. */
export const shownEvent = ({ comment, ...event }: KeptEvent): GuardEvent => event;

/** Restores the comment under its post, deletes the community's answer and lifts the ban. */
export function restoreComment(account: Account, group: number, event: KeptEvent) {
  const vk = getVk(account);
  const { comment, comment_id, object_id, from_id, text, reply_comment_id } = event;
  const restored: KeptComment = comment ?? {
    id: comment_id,
    owner_id: -group,
    post_id: object_id,
    from_id,
    date: Math.floor(Date.parse(event.created_at) / 1000),
    text,
    attachments: [],
    likes: { count: 0, user_likes: 0, can_like: 1 },
  };
  // A deleted comment that has answers is still there, without its text.
  const left = vk.comments.findIndex((each) => each.owner_id === -group && each.id === restored.id);
  vk.comments.splice(left < 0 ? vk.comments.length : left, left < 0 ? 0 : 1, restored);
  if (reply_comment_id) removeComment(vk, -group, reply_comment_id);
  if (event.action === 'deleted_banned') liftBan(account, group, from_id);
  Object.assign(event, { action: 'restored', ban_term: null, reply_comment_id: null });
}
