import { addMessage, findDialog, getLastMessage, outRead } from '../dialogs';
import type { VkDialog, VkMessage } from '../vkRecords';
import { number, type VkCall, type VkMethods, VkRefusal } from './vkMethod';

const LONGEST = 4096;

const FILTERS: Record<string, (dialog: VkDialog) => boolean> = {
  all: () => true,
  unread: ({ unread, marked_unread }) => unread > 0 || marked_unread,
  important: ({ important }) => important,
  unanswered: (dialog) => getLastMessage(dialog)?.out === 0,
};

const dialogs = ({ vk, group }: VkCall) =>
  vk.dialogs
    .filter((dialog) => dialog.group_id === group && dialog.messages.length > 0)
    .sort((a, b) => (getLastMessage(b)?.date ?? 0) - (getLastMessage(a)?.date ?? 0));

/** The dialog that a call is about; undefined if nobody has written in it. */
const getRequestedDialog = ({ account, group = 0, params }: VkCall) =>
  findDialog(account, group, number(params, 'peer_id'));

const newestFirst = (call: VkCall): VkMessage[] =>
  [...(getRequestedDialog(call)?.messages ?? [])].reverse();

const people = ({ vk, group, params }: VkCall, ids: number[]) =>
  Number(params.extended)
    ? {
        profiles: vk.people.filter(({ id }) => ids.includes(id)),
        groups: vk.communities.filter(({ id }) => id === group || ids.includes(-id)),
      }
    : {};

const postOwners = ({ attachments }: VkMessage) =>
  attachments.flatMap(({ wall }) => (wall as { owner_id: number } | undefined)?.owner_id ?? []);

const conversation = (dialog: VkDialog) => ({
  peer: { id: dialog.peer_id, type: 'user', local_id: dialog.peer_id },
  last_message_id: getLastMessage(dialog)?.id,
  last_conversation_message_id: getLastMessage(dialog)?.conversation_message_id,
  version: getLastMessage(dialog)?.version,
  in_read: dialog.messages.at(-1 - dialog.unread)?.id ?? 0,
  out_read: outRead(dialog),
  unread_count: dialog.unread || undefined,
  important: dialog.important,
  unanswered: FILTERS.unanswered?.(dialog),
  is_marked_unread: dialog.marked_unread,
  can_write: dialog.refusal ? { allowed: false, reason: dialog.refusal } : { allowed: true },
});

const REFUSALS: Record<number, string> = {
  900: "Can't send messages for users from blacklist",
  901: "Can't send messages for users without permission",
  902: "Can't send messages to this user due to their privacy settings",
};

export const messages: VkMethods = {
  'messages.getConversations': {
    key: 'community',
    run: (call) => {
      const { params } = call;
      const filter = FILTERS[String(params.filter ?? 'all')];
      if (!filter) throw new VkRefusal(100, 'One of the parameters specified was invalid: filter');
      const everyone = dialogs(call);
      const all = everyone.filter(filter);
      const offset = number(params, 'offset', 0);
      const items = all.slice(offset, offset + Math.min(number(params, 'count', 20), 200));
      return {
        count: all.length,
        unread_count: everyone.filter((dialog) => FILTERS.unread?.(dialog)).length,
        items: items.map((dialog) => ({
          conversation: conversation(dialog),
          last_message: getLastMessage(dialog),
        })),
        ...people(
          call,
          items.map(({ peer_id }) => peer_id),
        ),
      };
    },
  },

  'messages.getHistory': {
    key: 'community',
    run: (call) => {
      const all = newestFirst(call);
      const offset = number(call.params, 'offset', 0);
      const items = all.slice(offset, offset + Math.min(number(call.params, 'count', 20), 200));
      const authors = items.flatMap((message) => [
        message.from_id,
        ...message.fwd_messages.map(({ from_id }) => from_id),
        ...postOwners(message),
      ]);
      return { count: all.length, items, ...people(call, authors) };
    },
  },

  'messages.search': {
    key: 'community',
    run: (call) => {
      const sought = String(call.params.q ?? '').toLowerCase();
      const found = newestFirst(call).filter(({ text }) => text.toLowerCase().includes(sought));
      const offset = number(call.params, 'offset', 0);
      const items = found.slice(offset, offset + Math.min(number(call.params, 'count', 20), 100));
      return { count: found.length, items };
    },
  },

  'messages.getHistoryAttachments': {
    key: 'community',
    run: (call) => {
      const { media_type = 'photo', start_from } = call.params;
      const all = newestFirst(call).flatMap(({ id, date, from_id, attachments, ...message }) =>
        attachments
          .filter(({ type }) => type === media_type)
          .map((attachment, position) => ({
            message_id: id,
            cmid: message.conversation_message_id,
            from_id,
            date,
            position,
            attachment,
          })),
      );
      const from = Number(start_from) || 0;
      const end = from + number(call.params, 'count', 30);
      return {
        items: all.slice(from, end),
        ...(end < all.length && { next_from: String(end) }),
      };
    },
  },

  'messages.send': {
    key: 'community',
    run: (call) => {
      const { account, group = 0, params } = call;
      const peer_id = number(params, 'peer_id');
      const random_id = number(params, 'random_id');
      const text = String(params.message ?? '');
      if (!text.trim()) throw new VkRefusal(100, 'One of the parameters is missing: message');
      if (text.length > LONGEST) throw new VkRefusal(914, 'Message is too long');
      const talk = getRequestedDialog(call);
      if (!talk) throw new VkRefusal(901, REFUSALS[901] ?? '');
      if (talk.refusal) throw new VkRefusal(talk.refusal, REFUSALS[talk.refusal] ?? '');
      const repeated = talk.messages.find(
        (each) => random_id !== 0 && each.random_id === random_id,
      );
      return (repeated ?? addMessage(account, { group, peer_id, text, random_id }, 1)).id;
    },
  },

  'messages.markAsRead': {
    key: 'community',
    run: (call) => {
      const talk = getRequestedDialog(call);
      if (talk) Object.assign(talk, { unread: 0, marked_unread: false });
      return 1;
    },
  },

  'messages.markAsImportantConversation': {
    key: 'community',
    run: (call) => {
      const talk = getRequestedDialog(call);
      if (talk) talk.important = number(call.params, 'important', 1) === 1;
      return 1;
    },
  },

  'messages.deleteConversation': {
    key: 'community',
    run: (call) => {
      const talk = getRequestedDialog(call);
      const last_deleted_id = talk ? getLastMessage(talk)?.id : 0;
      if (talk) Object.assign(talk, { messages: [], unread: 0, marked_unread: false });
      return { last_deleted_id };
    },
  },
};
