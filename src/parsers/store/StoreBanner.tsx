import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** Leads from the list of parsers to the store. */
export function StoreBanner() {
  const { openOverlay } = useNavigationActions();
  const { fills } = useAppTheme();
  return (
    <AppPress
      accessibilityLabel="Магазин парсеров, парсер для внешнего сайта на заказ"
      onPress={() => openOverlay('parser_store')}
      style={[styles.banner, { backgroundColor: fills.accent }]}
    >
      <AppIcon icon={ShoppingBag} tone="onAccent" />
      <View style={styles.texts}>
        <AppText variant="action" tone="onAccent">
          Магазин парсеров
        </AppText>
        <AppText variant="note" tone="onAccent">
          Парсер для внешнего сайта на заказ
        </AppText>
      </View>
      <AppIcon icon={ChevronRight} tone="onAccent" />
    </AppPress>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    padding: Spacing.lg,
    borderRadius: Radius.card,
  },
  texts: { flex: 1, gap: 2 },
});
