import { z } from 'zod';
import type { Account } from '../world';
import { addComment } from './methods/comments';
import { tellEvent } from './methods/events';
import { nextNumber, vkOf } from './vkOf';
import { queueOf } from './vkQueue';
import { unixTime } from './vkRecords';

const text = z.string();
/** The community's number; people are counted as in `demoPeople`, the first being the account's own page. */
const group = z.int();
const person = z.int().default(1);

const nextId = (all: { id: number }[]) => Math.max(0, ...all.map(({ id }) => id)) + 1;

function personOf(account: Account, index: number) {
  const found = vkOf(account).people[index];
  if (!found) throw new Error(`VK knows no person ${index}`);
  return found;
}

/** Puts a line into the talk with that person; `out` when the community wrote it. */
function say(
  account: Account,
  { group, person, text }: { group: number; person: number; text: string },
  out: 0 | 1,
) {
  const { dialogs } = vkOf(account);
  const peer_id = personOf(account, person).id;
  let dialog = dialogs.find((each) => each.group_id === group && each.peer_id === peer_id);
  if (!dialog) {
    dialog = {
      group_id: group,
      peer_id,
      messages: [],
      unread: 0,
      important: false,
      marked_unread: false,
    };
    dialogs.push(dialog);
  }
  const message = {
    id: nextId(dialogs.flatMap(({ messages }) => messages)),
    conversation_message_id: dialog.messages.length + 1,
    version: unixTime(),
    peer_id,
    from_id: out ? -group : peer_id,
    date: unixTime(),
    out,
    text,
    attachments: [],
    fwd_messages: [],
    random_id: 0,
  };
  dialog.messages.push(message);
  dialog.unread = out ? 0 : dialog.unread + 1;
  tellEvent(account, group, out ? 'message_reply' : 'message_new', out ? message : { message });
  return message;
}

const act = <T extends z.ZodType>(
  shape: T,
  run: (account: Account, what: z.output<T>) => unknown,
) => {
  return (account: Account, what: unknown) => run(account, shape.parse(what));
};

/** What other people do in the account's communities, by name: `account.happens('writes', { … })`. */
export const visitors = {
  /** A subscriber writes to the community. */
  writes: act(z.strictObject({ group, person, text }), (account, what) => say(account, what, 0)),

  /** A colleague answers in the community's name. */
  answers: act(z.strictObject({ group, person, text }), (account, what) => say(account, what, 1)),

  /** Somebody comments on a post, or on a comment under it. */
  comments: act(
    z.strictObject({ group, person, text, post: z.int(), under: z.int().optional() }),
    (account, { group, person, text, post, under }) => {
      const from_id = personOf(account, person).id;
      const fields = { owner_id: -group, post_id: post, from_id, text };
      const comment = addComment(vkOf(account), fields, under);
      tellEvent(account, group, 'wall_reply_new', comment);
      return comment;
    },
  ),

  /** Somebody suggests a post. */
  suggests: act(z.strictObject({ group, person, text }), (account, { group, person, text }) => {
    const community = vkOf(account).communities.find(({ id }) => id === group);
    const { id, first_name, last_name, photo_100 } = personOf(account, person);
    const queue = queueOf(account);
    const post = {
      vk_id: nextNumber(vkOf(account), -group),
      owner_id: -group,
      text,
      attachments: [],
      date: new Date().toISOString(),
      source: 'suggested' as const,
      group_name: community?.name ?? '',
      group_id: String(group),
      from_id: id,
      from_name: `${first_name} ${last_name}`,
      from_photo: photo_100,
    };
    queue.unshift(post);
    return post;
  }),
};
