/*
 * Draws the top of a VK page from info that the caller has already loaded or made up as a
 * fallback; it fetches nothing itself. A card shows the picture, the kind of page, the name and a
 * subtitle, and a line above the wall can follow it with the number of posts. The caller decides
 * about that line by passing a total or leaving it out.
 */
import UserRound from 'lucide-react-native/icons/user-round';
import UsersRound from 'lucide-react-native/icons/users-round';
import { StyleSheet, View } from 'react-native';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { formatCount } from '@/vk/formatCount';
import type { VkEntityInfo } from './useVkEntity';

/**
 * Without `total` the line "Записи" is not drawn, which suits a page whose posts can't be shown.
 * With 0 the word stands without a number, and with 57 the formatted count is put beside it.
 */
type Props = { info: VkEntityInfo; total?: number };

/** The head of a VK profile or community: its name, picture and number of posts. */
export function VkEntityHeader({ info, total }: Props) {
  const { colors } = useAppTheme();
  // Picks both the icon and the word, so the two can't disagree.
  const isPerson = info.type === 'profile';
  return (
    <>
      <View style={[styles.card, { backgroundColor: colors.g1 }]}>
        <AppAvatar name={info.name} photo={info.avatar} size={72} />
        <View style={styles.texts}>
          <View style={styles.kind}>
            <AppIcon icon={isPerson ? UserRound : UsersRound} size={14} tone="sub" />
            <AppText variant="note" tone="sub">
              {isPerson ? 'Профиль' : 'Группа'}
            </AppText>
          </View>
          <AppText variant="heading" accessibilityRole="header" numberOfLines={4}>
            {info.name}
          </AppText>
          <AppText tone="sub" numberOfLines={3}>
            {info.subtitle}
          </AppText>
        </View>
      </View>
      {total !== undefined && (
        <View style={styles.line}>
          <AppText variant="heading">Записи</AppText>
          {total > 0 && <AppText tone="sub">{formatCount(total)}</AppText>}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginVertical: Spacing.md,
    padding: Spacing.md,
    borderRadius: Radius.card,
  },
  texts: { flex: 1, gap: Spacing.xs },
  kind: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  line: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.sm,
  },
});
