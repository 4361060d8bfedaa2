import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { CountPill } from '@/ui/kit/CountPill';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useAdminOrders } from './adminOrders';
import { describeStatus, getOrderTitle } from './orderTexts';

/** The orders of all customers, for the service's staff. */
export function AdminOrdersScreen({ onBack }: { onBack: () => void }) {
  const { openOverlay } = useNavigationActions();
  const { ink } = useAppTheme();
  const orders = useAdminOrders();
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Заказы парсеров" onBack={onBack} />
      <QueryList
        query={orders}
        items={orders.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <AppGroup>
            <AppRow
              title={getOrderTitle(item)}
              subtitle={describeStatus(item.status, 'staff')}
              subtitleColor={ink.accent}
              right={
                <View style={styles.right}>
                  <CountPill count={item.unread_client} isError isExact />
                  <AppIcon icon={ChevronRight} tone="dim" />
                </View>
              }
              onPress={() => openOverlay('admin_order', { order_id: item.id })}
            />
          </AppGroup>
        )}
        empty={{ title: 'Заказов нет' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  right: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
});
