import { StyleSheet, View } from 'react-native';
import type { Palette } from '@/ui/colors/palettes';
import { blendOver, makeReadable } from '@/ui/colors/shades';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export const statusTexts: Record<string, string> = {
  pending: 'Без таймера',
  queued: 'В очереди',
  scheduled: 'С таймером',
  sent: 'Отправлен',
  failed: 'Ошибка',
  deleted_from_vk: 'Удалён из VK',
  vk_managed: 'В VK',
  vk_suggested: 'Предложена',
  vk_postponed: 'Отложена',
};

type Props = {
  /** The status of a garage item, or "vk_suggested" and "vk_postponed" for posts in VK's queues. */
  status: string;
  /** Replaces the text; the colours stay those of the status. */
  label?: string;
};

export function StatusBadge({ status, label }: Props) {
  const { colors } = useAppTheme();
  const { bg, fg } = getStatusStyle(status, colors);
  // The fill of a waiting post is also the colour of the page or, in the dark theme, of a card.
  const edge = bg === colors.statusPending ? colors.border : 'transparent';
  return (
    <View style={[styles.badge, { backgroundColor: bg, borderColor: edge }]}>
      <AppText variant="tiny" weight="semibold" numberOfLines={2} style={{ color: fg }}>
        {label || statusTexts[status] || status}
      </AppText>
    </View>
  );
}

export function getStatusStyle(status: string, colors: Palette): { bg: string; fg: string } {
  const tinted = (bg: string, fg: string) => ({
    bg,
    fg: makeReadable(fg, [blendOver(bg, colors.g1)]),
  });
  switch (status) {
    case 'scheduled':
    case 'vk_managed':
    case 'vk_postponed':
      return tinted(colors.statusScheduled, colors.statusScheduledText);
    case 'sent':
      return tinted(colors.statusSent, colors.statusSentText);
    case 'failed':
      return tinted(colors.statusFailed, colors.statusFailedText);
    case 'deleted_from_vk':
      return tinted(colors.g3, colors.sub);
    case 'vk_suggested':
      return { bg: makeReadable('#B87333', ['#FFFFFF']), fg: '#FFFFFF' };
    default:
      return tinted(colors.statusPending, colors.statusPendingText);
  }
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    borderRadius: Radius.sm,
    borderWidth: 1,
    paddingHorizontal: Spacing.sm - 1,
    paddingVertical: Spacing.xs - 1,
  },
});
