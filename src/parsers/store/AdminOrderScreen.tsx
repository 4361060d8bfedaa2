/*
 * Finds one order in the list of all orders and shows it with its card, its chat and an input. The
 * order has two channels, one with the client and one for the staff's instructions to the AI, and
 * the chosen channel decides which messages are loaded and where the input writes. The card and
 * the tabs are the header of the message list, so they scroll with it. When the order isn't in the
 * list, the list's query is shown instead, with a text for an order that is gone.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OrderChannel, OrderMessage, ParserOrder } from '@/records/parserOrders';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { AdminOrderCard } from './AdminOrderCard';
import { useAdminOrders } from './adminOrders';
import { OrderBubble } from './OrderBubble';
import { OrderInput } from './OrderInput';
import { isOwnMessage, useOrderMessages } from './orderMessages';
import { getOrderTitle } from './orderTexts';

type Props = { orderId: string; onBack: () => void };

/** One order for the service's staff: its details, its next step, and both talks about it. */
export function AdminOrderScreen({ orderId, onBack }: Props) {
  // The order is taken from the shared list by its id, not loaded by itself, so the card gets a
  // new status whenever that list brings one.
  const orders = useAdminOrders();
  const order = orders.data?.find(({ id }) => id === orderId);
  if (order) return <OrderView order={order} onBack={onBack} />;
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Заказ" onBack={onBack} />
      <QueryList
        query={orders}
        items={[]}
        renderItem={() => null}
        empty={{ title: 'Этого заказа больше нет' }}
      />
    </View>
  );
}

/**
 * The tabs appear in this order. The placeholder of the input is looked up here by channel too, so
 * a new channel needs an entry to get a tab and a hint.
 */
const CHANNELS: { channel: OrderChannel; title: string; placeholder: string }[] = [
  { channel: 'client', title: 'С клиентом', placeholder: 'Ответ клиенту…' },
  { channel: 'control', title: 'Тайно (я↔Claude)', placeholder: 'Указание Claude…' },
];

/**
 * Any other sender, and a message without one, counts as the staff member and gets "Ты".
 */
const AUTHORS: Record<string, string | undefined> = { client: 'Клиент', ai: 'Claude' };
const getAuthor = ({ sender = '' }: OrderMessage) => AUTHORS[sender] ?? 'Ты';

/**
 * Holds the chosen channel and the picture viewer for an order that is known to exist.
 */
function OrderView({ order, onBack }: { order: ParserOrder; onBack: () => void }) {
  // The channel is also the key of OrderInput, so a switch mounts a fresh input and a letter typed
  // at that moment can't carry text from one chat into the other.
  const [channel, setChannel] = useState<OrderChannel>('client');
  const chat = { orderId: order.id, channel };
  const viewer = useImageViewer();
  // The flag is true only while this screen is in front and no picture is open over it.
  const query = useOrderMessages(chat, useIsInFront() && !viewer.shown.visible);
  // The messages run from oldest to newest, which is why the newest own one is searched from the
  // end. Bubbles take a side by a simpler test: all that the client didn't write is on the staff's
  // side, the AI's messages included.
  const messages = query.data ?? [];
  return (
    <KeyboardScreen endsInBar>
      <ScreenHeader title={getOrderTitle(order)} onBack={onBack} />
      <QueryList
        query={query}
        items={messages}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <OrderBubble
            message={item}
            isOwn={item.sender !== 'client'}
            author={getAuthor(item)}
            onOpenImage={(address) => viewer.open([address])}
          />
        )}
        hasOwnHeader
        header={
          <>
            <AdminOrderCard order={order} />
            <ChannelTabs channel={channel} onChange={setChannel} />
          </>
        }
        empty={null}
      />
      <OrderInput
        key={channel}
        chat={chat}
        placeholder={CHANNELS.find((each) => each.channel === channel)?.placeholder ?? ''}
        newestOwnId={messages.findLast((message) => isOwnMessage(message, chat))?.id}
      />
      <ImageViewer {...viewer.shown} />
    </KeyboardScreen>
  );
}

type TabsProps = { channel: OrderChannel; onChange: (channel: OrderChannel) => void };

/**
 * Draws a tab for each channel and reports a press; the choice itself lives in OrderView.
 */
function ChannelTabs({ channel, onChange }: TabsProps) {
  const { colors, ink } = useAppTheme();
  return (
    <View accessibilityRole="tablist" style={[styles.tabs, { borderBottomColor: colors.sep }]}>
      {CHANNELS.map((tab) => {
        // The chosen tab differs in colour and weight. The others keep a transparent border of the
        // same width, so their titles don't shift when the choice moves.
        const isChosen = tab.channel === channel;
        return (
          <AppPress
            key={tab.channel}
            haptic="selection"
            accessibilityRole="tab"
            aria-selected={isChosen}
            onPress={() => onChange(tab.channel)}
            style={[styles.tab, { borderBottomColor: isChosen ? ink.accent : 'transparent' }]}
          >
            <AppText
              weight={isChosen ? 'semibold' : 'regular'}
              tone={isChosen ? 'accent' : 'sub'}
              style={styles.tabTitle}
            >
              {tab.title}
            </AppText>
          </AppPress>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  tabs: { flexDirection: 'row', marginBottom: Spacing.sm, borderBottomWidth: 1 },
  tab: {
    flex: 1,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.sm,
    borderBottomWidth: 2,
  },
  tabTitle: { textAlign: 'center' },
});
