import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  titleLines?: number;
  subtitle?: string;
  subtitleLines?: number;
  subtitleColor?: string;
  left?: ReactNode;
  right?: ReactNode;
  onPress?: () => void;
  disabled?: boolean;
  topic?: HelpTopic;
  /** The row stands in a card that already pads its content. */
  nested?: boolean;
  accessibilityLabel?: string;
};

export function AppRow({
  title,
  titleLines = 1,
  subtitle,
  subtitleLines = 2,
  subtitleColor,
  left,
  right,
  onPress,
  disabled = false,
  topic,
  nested = false,
  accessibilityLabel = title,
}: Props) {
  const { colors } = useAppTheme();
  const rowStyle = [styles.row, !nested && styles.padded];
  const content = (
    <>
      {left ? <View style={styles.left}>{left}</View> : null}
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text
            numberOfLines={titleLines}
            style={[styles.title, { color: disabled ? colors.dim : colors.text }]}
          >
            {title}
          </Text>
          {topic && <HelpBeacon topic={topic} />}
        </View>
        {subtitle ? (
          <Text
            numberOfLines={subtitleLines}
            style={[styles.subtitle, { color: subtitleColor ?? colors.sub }]}
          >
            {subtitle}
          </Text>
        ) : null}
      </View>
      {right ? <View style={styles.right}>{right}</View> : null}
    </>
  );

  if (!onPress) return <View style={rowStyle}>{content}</View>;
  return (
    <Pressable
      onPress={() => {
        hapticLight();
        onPress();
      }}
      disabled={disabled}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-disabled={disabled}
      style={({ pressed }) => [rowStyle, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingVertical: Spacing.md,
  },
  padded: { paddingHorizontal: Spacing.lg },
  pressed: { opacity: 0.7 },
  left: { flexShrink: 0, marginRight: Spacing.md },
  right: { flexShrink: 0 },
  texts: { flex: 1, minWidth: 0, paddingRight: Spacing.sm },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  title: { flex: 1, fontSize: FontSize.lg },
  subtitle: { fontSize: FontSize.sm, lineHeight: 16, marginTop: 2 },
});
