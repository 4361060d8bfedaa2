import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useTitleLines } from '@/ui/kit/useTitleLines';
import { Spacing } from '@/ui/tokens';

type Props = {
  /** While cards are selected: whether this one is. The header is its check box then. */
  checked?: boolean;
  avatar?: ReactNode;
  /** Left out where all cards of the list would say the same. */
  title?: string;
  titleMark?: ReactNode;
  subtitle: ReactNode;
  badges?: ReactNode;
  /** Next to the pressable part, such as a menu button. */
  end?: ReactNode;
  /** For screen readers, if they should hear more than the header shows. */
  accessibilityLabel?: string;
  onPress?: () => void;
  onLongPress?: () => void;
};

/** Whose card it is, and its date. Badges are on the right. */
export function CardHeader({
  checked,
  avatar,
  title,
  titleMark,
  subtitle,
  badges,
  end,
  accessibilityLabel,
  onPress,
  onLongPress,
}: Props) {
  const lines = useTitleLines();
  const content = (
    <>
      <View style={styles.owner}>
        {checked !== undefined && <CheckMark checked={checked} />}
        {avatar}
        <View style={styles.texts}>
          <View style={styles.titleLine}>
            {title ? (
              <AppText variant="action" numberOfLines={lines} style={styles.title}>
                {title}
              </AppText>
            ) : null}
            {titleMark}
          </View>
          {subtitle}
        </View>
      </View>
      {badges && <View style={styles.badges}>{badges}</View>}
    </>
  );
  const header = onPress ? (
    <AppPress
      onPress={onPress}
      onLongPress={onLongPress}
      accessibilityRole={checked === undefined ? 'button' : 'checkbox'}
      accessibilityLabel={accessibilityLabel}
      aria-checked={checked}
      style={styles.row}
    >
      {content}
    </AppPress>
  ) : (
    <View style={styles.row}>{content}</View>
  );
  if (!end) return header;
  return (
    <View style={styles.withEnd}>
      {header}
      {end}
    </View>
  );
}

export const cardStyles = StyleSheet.create({
  body: { gap: Spacing.sm + 2 },
  subtitle: { lineHeight: 17 },
  note: { lineHeight: 19, marginTop: Spacing.sm },
});

const styles = StyleSheet.create({
  withEnd: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  row: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    // Badges wrap below the name if there is no room.
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-start',
    columnGap: Spacing.sm + 2,
    rowGap: Spacing.sm,
    paddingTop: Spacing.md,
    paddingBottom: Spacing.sm,
  },
  owner: {
    flexGrow: 1,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 2,
  },
  texts: { flexShrink: 1 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs + 2 },
  title: { flexShrink: 1 },
  badges: { maxWidth: '100%', alignItems: 'flex-end', gap: Spacing.xs },
});
