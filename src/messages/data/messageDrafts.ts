import { createMessageDrafts } from '@/chat/createMessageDrafts';
import { createTextSender } from '@/chat/createTextSender';
import { isSameCommunity } from '@/core/community/communityIds';

export type MessageTarget = { groupId: string; peerId: number };

export const draftKey = ({ groupId, peerId }: MessageTarget) => `${groupId} ${peerId}`;

/** For a community that is stored under another id from now on. */
export async function moveMessageDrafts(from: string, to: string): Promise<void> {
  await messageDrafts.open();
  messageDrafts.move((chat) => (chat.startsWith(`${from} `) ? to + chat.slice(from.length) : chat));
}

const MOST = 2_000_000_000;

/** The messages that are typed and sent, by `draftKey`. */
export const messageDrafts = createTextSender(createMessageDrafts<MessageTarget>('messages'), {
  isSameTarget: (one, other) =>
    one.peerId === other.peerId && isSameCommunity(one.groupId, other.groupId),
  texts: {
    unknown:
      'Связь прервалась, и неизвестно, дошло ли сообщение. Отправьте ещё раз: второго такого не появится.',
    earlier: 'Прежнее сообщение всё-таки дошло. Новое не отправлено: если нужно, отправьте ещё раз',
    failed: 'Не отправлено',
  },
  // VK's `random_id`, which must not be 0.
  newGuid: () => String(Math.floor(Math.random() * MOST) + 1),
});
