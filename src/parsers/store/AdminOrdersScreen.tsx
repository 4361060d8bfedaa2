/*
 * Lists all orders with their status for the staff and the number of the client's unread messages,
 * and opens an order as an overlay on a press. Each time the list brings new data, it also goes
 * through the drafts of the reject and deliver forms. A draft whose order has left the status that
 * offers its form is dropped, and a refusal that was not sent is handed over for copying first.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import type { ParserOrder } from '@/records/parserOrders';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { CountPill } from '@/ui/kit/CountPill';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useAdminOrders } from './adminOrders';
import { getOrderDraftKey, orderMessages } from './orderMessages';
import { describeStatus, describeUnread, getOrderTitle } from './orderTexts';

/** The orders of all customers, for the service's staff. */
export function AdminOrdersScreen({ onBack }: { onBack: () => void }) {
  const { openOverlay } = useNavigationActions();
  const { ink } = useAppTheme();
  const orders = useAdminOrders();
  const { data } = orders;
  // There is nothing to compare the drafts with until the first data arrive. Later data run this
  // again, as a colleague may have moved an order meanwhile.
  useEffect(() => {
    if (data) void dropOutdatedForms(data);
  }, [data]);
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Заказы парсеров" onBack={onBack} />
      <QueryList
        query={orders}
        items={data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <AppGroup>
            <AppRow
              title={getOrderTitle(item)}
              subtitle={describeStatus(item.status, 'staff')}
              subtitleColor={ink.accent}
              right={<CountPill count={item.unread_client} isError isExact />}
              rightLabel={describeUnread(item.unread_client)}
              hasChevron
              onPress={() => openOverlay('admin_order', { order_id: item.id })}
            />
          </AppGroup>
        )}
        empty={{ title: 'Заказов нет' }}
      />
    </View>
  );
}

/** What was typed for a step that a colleague has taken meanwhile: the order doesn't offer its form any more. */
async function dropOutdatedForms(orders: readonly ParserOrder[]) {
  // The drafts have to be open before they are read; otherwise a stored one could be missed.
  await orderMessages.open();
  for (const order of orders) {
    const { id: orderId, status } = order;
    const name = getOrderDraftKey({ orderId }, 'name');
    // A name is of use only while the order is 'paid'. It is short and easy to type again, so it
    // goes without a word.
    if (status !== 'paid' && orderMessages.read(name).text) orderMessages.drop(name);
    const reason = getOrderDraftKey({ orderId }, 'reason');
    const { text } = orderMessages.read(reason);
    // A refusal can still be sent while the order is 'requested', so its draft stays.
    if (!text || status === 'requested') continue;
    // Nothing is awaited between reading the text and dropping it, so a second pass started by
    // newer data doesn't come in between and offer the same text twice.
    orderMessages.drop(reason);
    // Otherwise it is perhaps this very refusal that has gone out.
    if (status === 'rejected') continue;
    // With a typed reason and an order that is now 'paid', the user learns that the refusal wasn't
    // sent and which status the order has.
    const what = `Отказ по заказу ${quoteName(getOrderTitle(order))} не отправлен: статус уже «${describeStatus(status, 'staff')}»`;
    // Awaited inside the loop, so several lost refusals are handled one after another and not all
    // at once.
    await copyTextOfDeletedRecord(what, text, 'переписку');
  }
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
});
