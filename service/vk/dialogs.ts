import { isGroupChat } from '@/records/vk/vk';
import type { Account } from '../world';
import { getVk } from './getVk';
import { tellEvent } from './methods/events';
import { unixTime, type VkDialog, type VkMessage } from './vkRecords';

export const getLastMessage = ({ messages }: VkDialog) => messages.at(-1);

export const findDialog = (account: Account, group: number, peer_id: number) =>
  getVk(account).dialogs.find((each) => each.group_id === group && each.peer_id === peer_id);

export const newDialog = (
  fields: Partial<VkDialog> & Pick<VkDialog, 'group_id' | 'peer_id'>,
): VkDialog => ({ messages: [], unread: 0, important: false, marked_unread: false, ...fields });

type Line = Partial<VkMessage> & { group: number; peer_id: number };

/** Adds a message to a dialog, written by the community when `out` is 1, and reports it to VK's long poll. */
export function addMessage(account: Account, { group, peer_id, ...fields }: Line, out: 0 | 1) {
  const { dialogs } = getVk(account);
  let dialog = findDialog(account, group, peer_id);
  if (!dialog) {
    dialog = newDialog({ group_id: group, peer_id });
    dialogs.push(dialog);
  }
  const ids = dialogs.flatMap(({ messages }) => messages.map(({ id }) => id));
  const message: VkMessage = {
    // In group chats VK tells messages apart only by `conversation_message_id`.
    id: isGroupChat(peer_id) ? 0 : ids.reduce((a, b) => Math.max(a, b), 0) + 1,
    conversation_message_id: (getLastMessage(dialog)?.conversation_message_id ?? 0) + 1,
    version: unixTime(),
    peer_id,
    from_id: out ? -group : peer_id,
    date: unixTime(),
    out,
    text: '',
    attachments: [],
    fwd_messages: [],
    random_id: 0,
    ...fields,
  };
  // Whoever writes has read the dialog; the other side has not read the new message.
  dialog.out_read = out ? outRead(dialog) : getLastMessage(dialog)?.id;
  dialog.messages.push(message);
  dialog.unread = out ? 0 : dialog.unread + 1;
  tellEvent(account, group, out ? 'message_reply' : 'message_new', out ? message : { message });
  return message;
}

/** The newest message of the community that the other has read. */
export const outRead = (dialog: VkDialog) => dialog.out_read ?? getLastMessage(dialog)?.id ?? 0;
