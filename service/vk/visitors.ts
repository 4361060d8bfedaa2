import { z } from 'zod';
import { watchComment } from '../guard/watchComment';
import { changeStatus, findOrder, writeMessage } from '../parsers/orders';
import type { Account } from '../world';
import { findBan } from './bans';
import { addMessage, findDialog, getLastMessage } from './dialogs';
import { getVk, nextNumber } from './getVk';
import { addComment } from './methods/comments';
import { tellEvent } from './methods/events';
import { getQueue } from './vkQueue';

const text = z.string();
/** The community's number; people are counted as in `demoPeople`, the first being the account's own page. */
const group = z.int();
const person = z.int().default(1);

function findPerson(account: Account, index: number) {
  const found = getVk(account).people[index];
  if (!found) throw new Error(`VK knows no person ${index}`);
  return found;
}

const act = <T extends z.ZodType>(
  shape: T,
  run: (account: Account, what: z.output<T>) => unknown,
) => {
  return (account: Account, what: unknown) => run(account, shape.parse(what));
};

/**
 * What other people do in the account's communities, by name: `account.happens('writes', { … })`. Who is
 * banned there can't write, which gives null.
 */
export const visitors = {
  /** A subscriber writes to the community, or in a group chat with it. */
  writes: act(
    z.strictObject({ group, person, text, chat: z.int().optional() }),
    (account, { person, chat, ...line }) => {
      const from_id = findPerson(account, person).id;
      return findBan(account, line.group, from_id)
        ? null
        : addMessage(account, { ...line, peer_id: chat ?? from_id, from_id }, 0);
    },
  ),

  /** A colleague answers in the community's name. */
  answers: act(z.strictObject({ group, person, text }), (account, { person, ...line }) =>
    addMessage(account, { ...line, peer_id: findPerson(account, person).id }, 1),
  ),

  /** A subscriber reads what the community has written to him. */
  reads: act(z.strictObject({ group, person }), (account, { group, person }) => {
    const peer_id = findPerson(account, person).id;
    const dialog = findDialog(account, group, peer_id);
    const last = dialog && getLastMessage(dialog);
    if (!last) return {};
    dialog.out_read = last.id;
    const { id: read_message_id, conversation_message_id } = last;
    const event = { from_id: peer_id, peer_id, read_message_id, conversation_message_id };
    tellEvent(account, group, 'message_read', event);
    return event;
  }),

  /** Somebody comments on a post, or on a comment under it. */
  comments: act(
    z.strictObject({ group, person, text, post: z.int(), under: z.int().optional() }),
    (account, { group, person, text, post, under }) => {
      const from_id = findPerson(account, person).id;
      if (findBan(account, group, from_id)) return null;
      const fields = { owner_id: -group, post_id: post, from_id, text };
      const comment = addComment(getVk(account), fields, under);
      tellEvent(account, group, 'wall_reply_new', comment);
      watchComment(account, group, comment);
      return comment;
    },
  ),

  /** Somebody suggests a post. */
  suggests: act(z.strictObject({ group, person, text }), (account, { group, person, text }) => {
    const community = getVk(account).communities.find(({ id }) => id === group);
    const { id, first_name, last_name, photo_100 } = findPerson(account, person);
    const queue = getQueue(account);
    const post = {
      vk_id: nextNumber(getVk(account), -group),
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

  /** The account's owner pays an accepted order of a parser, outside the app. */
  pays: act(z.strictObject({ order: z.string() }), (account, { order }) => {
    changeStatus(findOrder(account, order), 'accepted', 'paid');
    return {};
  }),

  /** The autopilot answers in an order's chat. */
  autopilotAnswers: act(z.strictObject({ order: z.string(), text }), (account, { order, text }) =>
    writeMessage(findOrder(account, order), { sender: 'ai', text }, 'client'),
  ),
};
