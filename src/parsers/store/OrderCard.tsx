/*
 * Shows a customer their order: title, site, status and, for a refused order, the staff's comment.
 * Below that comes a row with the number of unread messages that opens the chat as an overlay, if
 * hasChat allows one for this order.
 */
import { StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import type { ParserOrder } from '@/records/parserOrders';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { CountPill } from '@/ui/kit/CountPill';
import { Spacing } from '@/ui/tokens';
import { describeStatus, describeUnread, getOrderTitle, hasChat } from './orderTexts';

/** An order as its customer sees it. */
export function OrderCard({ order }: { order: ParserOrder }) {
  const { openOverlay } = useNavigationActions();
  const { id, source_url, status, admin_comment, unread } = order;
  // Used twice: as the heading, and in the label of the chat row, so that a screen reader can tell
  // the rows of several orders apart.
  const title = getOrderTitle(order);
  // The site's address is left out when it is empty and is cut to one line when long. A comment
  // from the staff shows only with the status 'rejected', even if the order carries one in another
  // status.
  return (
    <AppGroup>
      <View style={styles.about}>
        <AppText variant="action" numberOfLines={1}>
          {title}
        </AppText>
        {source_url ? (
          <AppText variant="note" tone="sub" numberOfLines={1}>
            {source_url}
          </AppText>
        ) : null}
        <AppText variant="note" weight="medium" tone="accent">
          {describeStatus(status, 'customer')}
        </AppText>
        {status === 'rejected' && admin_comment ? <AppText>{admin_comment}</AppText> : null}
      </View>
      {hasChat(order) && (
        <AppRow
          title="Открыть переписку"
          accessibilityLabel={`Открыть переписку: ${title}`}
          right={<CountPill count={unread} isExact />}
          rightLabel={describeUnread(unread)}
          hasChevron
          onPress={() => openOverlay('order_chat', { order_id: id })}
        />
      )}
    </AppGroup>
  );
}

/**
 * The padding is on the text block alone, as the chat row stands outside it in the group.
 */
const styles = StyleSheet.create({
  about: { gap: Spacing.xs, padding: Spacing.lg },
});
