/*
 * Shows the customer's chat about one order, with an input below it and a viewer for pictures. The
 * messages of one query feed both the list and the input: the list draws them, and the input gets
 * the id of the customer's newest one to notice when a message has arrived after all. After a
 * successful send the list scrolls to the newest message.
 */
import { useRef } from 'react';
import { ChatList, type ChatListHandle } from '@/chat/ChatList';
import { ImageViewer } from '@/ui/ImageViewer';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useImageViewer } from '@/ui/useImageViewer';
import { OrderBubble } from './OrderBubble';
import { OrderInput } from './OrderInput';
import { isOwnMessage, useOrderMessages } from './orderMessages';

type Props = { orderId: string; onBack: () => void };

/** The customer's talk with the staff about an order. */
export function OrderChatScreen({ orderId, onBack }: Props) {
  // No channel is named here, unlike on the staff's screen, and the same chat goes to the query,
  // the side test and the input.
  const chat = { orderId };
  const list = useRef<ChatListHandle>(null);
  const viewer = useImageViewer();
  // An open picture covers the chat, so the flag is false then, as it is when another screen is in
  // front.
  const query = useOrderMessages(chat, useIsInFront() && !viewer.shown.visible);
  // Copied first, because reverse changes an array in place and this one belongs to the query.
  // Messages 1, 2, 3 become 3, 2, 1, so find gives the newest own message.
  const newestFirst = [...(query.data ?? [])].reverse();
  return (
    <KeyboardScreen endsInBar>
      <ScreenHeader title="Переписка по заказу" onBack={onBack} />
      <ChatList
        ref={list}
        query={query}
        items={newestFirst}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <OrderBubble
            message={item}
            isOwn={isOwnMessage(item, chat)}
            onOpenImage={(address) => viewer.open([address])}
          />
        )}
        empty={{ title: 'Напишите, что нужно собрать — поддержка ответит.' }}
      />
      <OrderInput
        chat={chat}
        placeholder="Сообщение…"
        newestOwnId={newestFirst.find((message) => isOwnMessage(message, chat))?.id}
        onSent={() => list.current?.scrollToNewest()}
      />
      <ImageViewer {...viewer.shown} />
    </KeyboardScreen>
  );
}
