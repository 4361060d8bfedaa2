import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { createMessageDrafts, type SentMessage } from '@/chat/createMessageDrafts';
import { createMessageSender, type MessageTransport } from '@/chat/createMessageSender';
import { createTextSender } from '@/chat/createTextSender';
import { api } from '@/core/api/api';
import { resolveUrl } from '@/core/api/mediaAddress';
import { validateListReply } from '@/core/api/validateReply';
import { changeCached } from '@/core/cache/refetchOutdated';
import type { OrderChannel, OrderMessage, ParserOrder } from '@/records/parserOrders';
import { anyRecord } from '@/records/recordReader';
import { usePolling } from '@/ui/usePolling';
import { adminOrdersKey } from './adminOrders';
import { parserOrdersKey } from './myOrders';

/** The chat of an order: the customer's without a channel, or one of the staff's two. */
export type OrderChat = { orderId: string; channel?: OrderChannel };

const getPath = ({ orderId, channel }: OrderChat) =>
  `${channel ? '/admin/parser-store' : '/store'}/orders/${orderId}/messages`;

const getOrdersKey = ({ channel }: OrderChat) => (channel ? adminOrdersKey : parserOrdersKey);

/** Whether a message was written on the reader's side of the chat. */
export const isOwnMessage = ({ sender }: OrderMessage, { channel }: OrderChat) =>
  channel ? sender !== 'client' && sender !== 'ai' : sender === 'client';

const messagesQuery = (client: QueryClient, chat: OrderChat) =>
  queryOptions({
    queryKey: chat.channel
      ? (['adminOrderMessages', chat.orderId, chat.channel] as const)
      : (['orderMessages', chat.orderId] as const),
    // Without the signal, for a message on its way needs the list also after its chat was closed.
    queryFn: async () => {
      const params = chat.channel && { channel: chat.channel };
      const { data } = await api.get(getPath(chat), { params });
      const messages = validateListReply(data, anyRecord<OrderMessage>);
      clearUnread(client, chat);
      return messages;
    },
    staleTime: 0,
  });

/** Loading its messages has marked them read, so that the badges follow at once. */
function clearUnread(client: QueryClient, chat: OrderChat) {
  const field = chat.channel ? 'unread_client' : 'unread';
  const isUnread = (order: ParserOrder) => order.id === chat.orderId && Boolean(order[field]);
  const queryKey = getOrdersKey(chat);
  if (chat.channel === 'control' || !client.getQueryData<ParserOrder[]>(queryKey)?.some(isUnread)) {
    return;
  }
  changeCached<ParserOrder[]>(client, queryKey, (orders) =>
    orders.map((order) => (isUnread(order) ? { ...order, [field]: 0 } : order)),
  );
}

/** The messages of an order, the oldest first. They are loaded only while `isShown`, because that marks them read. */
export function useOrderMessages(chat: OrderChat, isShown: boolean) {
  const client = useQueryClient();
  const messages = useQuery({
    ...messagesQuery(client, chat),
    enabled: isShown,
    ...usePolling('orderChat'),
  });
  const isRead = messages.isFetchedAfterMount && messages.isSuccess;
  const queryKey = getOrdersKey(chat);
  useEffect(() => {
    // A load that was under way meanwhile would bring the old count back.
    if (isRead) void client.invalidateQueries({ queryKey });
  }, [client, queryKey, isRead]);
  return messages;
}

/** Reloads messages that are on screen. Others stay unread, so it can't be told what has arrived there. */
async function reloadShown(client: QueryClient, chat: OrderChat): Promise<OrderMessage[]> {
  const { queryKey } = messagesQuery(client, chat);
  const filters = { queryKey, exact: true, type: 'active' } as const;
  if (!client.getQueryCache().find(filters)) throw new Error('The chat is not on screen');
  await client.refetchQueries(filters, { throwOnError: true });
  return client.getQueryData<OrderMessage[]>(queryKey) ?? [];
}

/** A picture is a message of its own, whose text is the address of the uploaded file. */
type Target = OrderChat & { isPicture?: boolean };

const drafts = createMessageDrafts<Target>('order_messages');

/** Each chat has its own drafts: what the staff write to the autopilot must never reach the customer. */
export const getOrderDraftKey = ({ orderId, channel }: OrderChat, part = 'text') =>
  `${orderId} ${channel ?? 'own'} ${part}`;

const toDraftKey = ({ isPicture, ...chat }: Target) =>
  getOrderDraftKey(chat, isPicture ? 'picture' : 'text');

const describeSender = (what: string, failed: string) => ({
  isSameTarget: (one: Target, other: Target) => toDraftKey(one) === toDraftKey(other),
  texts: {
    unknown: `Связь прервалась, и неизвестно, дошло ли ${what}. Отправьте ещё раз: второго такого не появится.`,
    earlier: `Прежнее ${what} всё-таки дошло. Новое не отправлено: если нужно, отправьте ещё раз`,
    failed,
  },
});

/** The messages that are typed and sent, by `getOrderDraftKey`. */
export const orderMessages = createTextSender(
  drafts,
  describeSender('сообщение', 'Не удалось отправить'),
);
const pictures = createMessageSender(drafts, describeSender('фото', 'Не удалось отправить фото'));

/** Sends the picture that waits in the chat. Returns why it failed. */
export async function sendOrderPicture(chat: OrderChat, transport: MessageTransport<Target>) {
  const key = getOrderDraftKey(chat, 'picture');
  await pictures.send(key, transport, { ...chat, isPicture: true });
  return drafts.read(key).problem;
}

/** Removes the drafts that have arrived after all, although the app or the chat was closed before the reply. */
export async function checkOrderDrafts(chat: OrderChat, transport: MessageTransport<Target>) {
  await orderMessages.checkUnconfirmed(getOrderDraftKey(chat), transport);
  await pictures.checkUnconfirmed(getOrderDraftKey(chat, 'picture'), transport);
}

const KNOWN_FRESH_MS = 15_000;

/** The service gives a message no id of the app's, so it is recognised by its content. */
export function useOrderTransport(): MessageTransport<Target> {
  const client = useQueryClient();

  const findAlike = (messages: OrderMessage[], sent: SentMessage<Target>) =>
    messages.filter(
      (message) =>
        isOwnMessage(message, sent) &&
        (sent.isPicture
          ? resolveUrl(message.image_path) === resolveUrl(sent.message)
          : message.text?.trim() === sent.message),
    );

  return {
    async send(sent) {
      const { message, guid, isPicture, orderId, channel } = sent;
      const chat = { orderId, channel };
      const { queryKey } = messagesQuery(client, chat);
      const known = client.getQueryData(queryKey)?.map(({ id }) => id);
      const content = isPicture ? { image_path: message } : { text: message };
      const body = { ...content, ...(channel && { channel }) };
      await api.post(getPath(chat), body);
      // Stands in the chat until the reload brings it.
      const shown = { id: guid, sender: channel ? 'staff' : 'client', ...content };
      changeCached<OrderMessage[]>(client, queryKey, (messages) => {
        const isThere = findAlike(messages, sent).some(({ id }) => !known?.includes(id));
        return isThere ? messages : [...messages, shown];
      });
    },
    async findAlike(sent) {
      // An uploaded file has an address of its own. Its chat may be closed by now, and must not be loaded.
      if (sent.isPicture) return [];
      const query = { ...messagesQuery(client, sent), staleTime: KNOWN_FRESH_MS };
      return findAlike(await client.fetchQuery(query), sent).map(({ id }) => id);
    },
    isThere: async (sent) =>
      findAlike(await reloadShown(client, sent), sent).some(({ id }) => !sent.known?.includes(id)),
    reload(sent) {
      for (const queryKey of [messagesQuery(client, sent).queryKey, getOrdersKey(sent)]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  };
}
