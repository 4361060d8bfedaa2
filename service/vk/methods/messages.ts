import type { VkDialog } from '../vkRecords';
import { number, type VkCall, type VkMethods, VkRefusal } from './vkMethod';

const last = (dialog: VkDialog) => dialog.messages.at(-1);

const FILTERS: Record<string, (dialog: VkDialog) => boolean> = {
  all: () => true,
  unread: ({ unread, marked_unread }) => unread > 0 || marked_unread,
  important: ({ important }) => important,
  unanswered: (dialog) => last(dialog)?.out === 0,
};

const dialogs = ({ vk, group }: VkCall) =>
  vk.dialogs
    .filter((dialog) => dialog.group_id === group && dialog.messages.length > 0)
    .sort((a, b) => (last(b)?.date ?? 0) - (last(a)?.date ?? 0));

export const messages: VkMethods = {
  'messages.getConversations': {
    key: 'community',
    run: (call) => {
      const { vk, params } = call;
      const filter = FILTERS[String(params.filter ?? 'all')];
      if (!filter) throw new VkRefusal(100, 'One of the parameters specified was invalid: filter');
      const everyone = dialogs(call);
      const all = everyone.filter(filter);
      const offset = number(params, 'offset', 0);
      const items = all.slice(offset, offset + number(params, 'count', 20));
      return {
        count: all.length,
        unread_count: everyone.filter((dialog) => FILTERS.unread?.(dialog)).length,
        items: items.map((dialog) => ({
          conversation: {
            peer: { id: dialog.peer_id, type: 'user', local_id: dialog.peer_id },
            last_message_id: last(dialog)?.id,
            last_conversation_message_id: last(dialog)?.conversation_message_id,
            version: last(dialog)?.version,
            in_read: dialog.messages.at(-1 - dialog.unread)?.id ?? 0,
            out_read: last(dialog)?.id,
            unread_count: dialog.unread || undefined,
            important: dialog.important,
            unanswered: FILTERS.unanswered?.(dialog),
            is_marked_unread: dialog.marked_unread,
          },
          last_message: last(dialog),
        })),
        ...(Number(params.extended) && {
          profiles: vk.people.filter(({ id }) => items.some(({ peer_id }) => peer_id === id)),
          groups: vk.communities.filter(({ id }) => id === call.group),
        }),
      };
    },
  },
};
