import { useEffect, useEffectEvent } from 'react';
import { ChatInput } from '@/chat/ChatInput';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { useInSight } from '@/ui/layout/useInSight';
import type { Inbox } from '../data/inbox';
import { draftKey, messageDrafts } from '../data/messageDrafts';
import { useMessageTransport } from './useMessageTransport';

const LONGEST = 4096;

type Props = {
  inbox: Inbox;
  peerId: number;
  /** Of the person or community that is written to. */
  name: string;
  /** The newest message of the community that the chat shows. */
  newestOwnId: number;
  onSent: () => void;
};

/** The field for the community's messages. */
export function MessageInput({ inbox, peerId, name, newestOwnId, onSent }: Props) {
  const target = { groupId: inbox.groupId, peerId };
  const chat = draftKey(target);
  const { text, problem } = messageDrafts.useDraft(chat);
  const isSending = messageDrafts.useIsSending(chat);
  const transport = useMessageTransport(inbox);
  const isInSight = useInSight();
  const group = findCommunity(useActiveGroup().groups, inbox.groupId);
  const check = useEffectEvent(() => messageDrafts.checkUnconfirmed(chat, transport));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a message whose reply was lost may be the one that has just appeared.
  useEffect(() => void check(), [newestOwnId]);

  async function send() {
    const failure = await messageDrafts.send(chat, transport, target);
    if (!failure) onSent();
    // The field shows it, if it is still there.
    else if (!isInSight()) toast.error(`${name}. ${failure}`);
  }

  return (
    <ChatInput
      text={text}
      isSending={isSending}
      problem={problem}
      placeholder="Сообщение..."
      maxLength={LONGEST}
      sendLabel="Отправить сообщение"
      // Spaces alone don't count as text.
      onChange={(typed) =>
        messageDrafts.change(chat, {
          text: typed.trim() ? typed : '',
          groupName: group?.display_name,
        })
      }
      onSend={() => void send()}
    />
  );
}
