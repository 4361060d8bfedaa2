/*
 * Lets a user request a parser and lists the orders made so far, with the form as the header of
 * the list. The id of the first order links the two: when it changes, the form checks whether a
 * request without a reply has turned into that order. The form's fields and its sending come from
 * the hooks of newOrder, and the form itself adds only the test for completeness. Each order shows
 * its status and, where hasChat allows it, a row that opens the chat.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import type { ParserOrder } from '@/records/parserOrders';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppInput } from '@/ui/kit/AppInput';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { CountPill } from '@/ui/kit/CountPill';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useTitleLines } from '@/ui/kit/useTitleLines';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { QueryList } from '@/ui/list/QueryList';
import { Spacing } from '@/ui/tokens';
import { useMyOrders, useStoreRefreshOnForeground } from './myOrders';
import { useCreateRequest, useOrderField } from './newOrder';
import { describeStatus, describeUnread, getOrderTitle, hasChat } from './orderTexts';

/** Where the user orders a parser for a site, and follows the orders. */
export function ParserStoreScreen({ onBack }: { onBack: () => void }) {
  const orders = useMyOrders();
  useStoreRefreshOnForeground();
  // Empty until the orders have loaded, so newestId is undefined at first and the form's check
  // runs again when the first order comes.
  const items = orders.data ?? [];
  return (
    <KeyboardScreen>
      <ScreenHeader title="Магазин парсеров" onBack={onBack} />
      <QueryList
        query={orders}
        items={items}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <OrderCard order={item} />}
        hasOwnHeader
        header={
          <>
            <NewOrderForm newestId={items[0]?.id} />
            <SectionLabel>Мои заказы</SectionLabel>
          </>
        }
        empty={{ title: 'Заказов пока нет' }}
      />
    </KeyboardScreen>
  );
}

/**
 * Long enough for the shortest plain site name, such as "a.ru", which has exactly 4 characters. It
 * checks the length alone, not whether the link is valid.
 */
const SHORTEST_LINK = 4;

/**
 * Takes the link, the details and an optional title. send gets no arguments, so the texts reach it
 * through the hooks and not from here.
 */
function NewOrderForm({ newestId }: { newestId: string | undefined }) {
  const link = useOrderField('source_url');
  const details = useOrderField('request_details');
  const title = useOrderField('title');
  const { isSending, send, checkUnconfirmed } = useCreateRequest();

  // Wrapped so that the effect calls the latest checkUnconfirmed without depending on it. It runs
  // on mounting and whenever newestId changes.
  const check = useEffectEvent(checkUnconfirmed);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an order whose reply was lost may be the one that has just appeared.
  useEffect(() => void check(), [newestId]);

  // Spaces around the text don't count: " a.r " has 3 characters left and is refused, and details
  // made of spaces are empty. The title isn't tested, as it may be left out.
  const isComplete = link.value.trim().length >= SHORTEST_LINK && details.value.trim() !== '';
  return (
    <>
      <SectionLabel>Новая заявка</SectionLabel>
      <View style={styles.form}>
        <AppInput placeholder="Ссылка на сайт" keyboardType="url" {...link} />
        <AppInput
          placeholder="Что собирать (новости, афиша, цены…) и куда публиковать"
          multiline
          autoCapitalize="sentences"
          autoCorrect
          {...details}
          style={styles.details}
        />
        <AppInput placeholder="Название (необязательно)" autoCapitalize="sentences" {...title} />
        <AppButton
          title="Отправить заявку"
          loading={isSending}
          disabled={!isComplete}
          onPress={() => void send()}
        />
      </View>
    </>
  );
}

/** An order as its customer sees it. */
function OrderCard({ order }: { order: ParserOrder }) {
  const { openOverlay } = useNavigationActions();
  const { id, source_url, status, admin_comment, unread } = order;
  // Also part of the chat row's label, where it tells a screen reader which order the row belongs
  // to.
  const title = getOrderTitle(order);
  // The number of lines for the title comes from a hook, while the site's address always gets one
  // line.
  const titleLines = useTitleLines();
  // The staff's comment appears only for a rejected order that has one. The chat row stands
  // outside the padded block, as a row of its own.
  return (
    <AppGroup>
      <View style={styles.about}>
        <AppText variant="action" numberOfLines={titleLines}>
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
 * The field for the details starts at 88 and stops growing at 220, so a long description doesn't
 * push the button far down.
 */
const styles = StyleSheet.create({
  form: { gap: Spacing.md, paddingHorizontal: Spacing.lg },
  details: { minHeight: 88, maxHeight: 220 },
  about: { gap: Spacing.xs, padding: Spacing.lg },
});
