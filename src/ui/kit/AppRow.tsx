import Check from 'lucide-react-native/icons/check';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import type { Tone } from '@/ui/colors/ink';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  titleLines?: number;
  /** `err` for destructive actions. */
  tone?: Tone;
  subtitle?: string;
  subtitleLines?: number;
  subtitleColor?: string;
  left?: ReactNode;
  right?: ReactNode;
  /** What `right` tells, for screen readers: the row's label would hide it. */
  rightLabel?: string;
  /** For a row that opens a page: an arrow at its end. */
  hasChevron?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  /** For a row in a list of choices: whether it is the current one. */
  isChosen?: boolean;
  topic?: HelpTopic;
  /** For a row inside a card that has its own padding. */
  nested?: boolean;
  accessibilityLabel?: string;
};

export function AppRow({
  title,
  titleLines,
  tone = 'text',
  subtitle,
  subtitleLines,
  subtitleColor,
  left,
  right,
  rightLabel,
  hasChevron = false,
  onPress,
  disabled = false,
  isChosen,
  topic,
  nested = false,
  accessibilityLabel = [title, subtitle].filter(Boolean).join(', '),
}: Props) {
  // With larger fonts the title may take more lines instead of being cut.
  const fontScale = useFontScale();
  const more = fontScale > 1.5 ? 2 : fontScale > 1.2 ? 1 : 0;
  const rowStyle = [styles.row, !nested && styles.padded];
  const content = (
    <>
      {left ? <View style={styles.left}>{left}</View> : null}
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <AppText
            variant="row"
            tone={disabled ? 'dim' : tone}
            weight={isChosen ? 'semibold' : undefined}
            numberOfLines={titleLines ?? 1 + more}
            style={styles.title}
          >
            {title}
          </AppText>
          {topic && <HelpBeacon topic={topic} />}
        </View>
        {subtitle ? (
          <AppText
            variant="note"
            tone="sub"
            numberOfLines={subtitleLines ?? 2 + more}
            style={[styles.subtitle, subtitleColor !== undefined && { color: subtitleColor }]}
          >
            {keepFactsWhole(subtitle)}
          </AppText>
        ) : null}
      </View>
      {right || hasChevron ? (
        <View style={styles.right}>
          {right}
          {hasChevron && <AppIcon icon={ChevronRight} tone="dim" />}
        </View>
      ) : null}
      {isChosen && <AppIcon icon={Check} tone={tone === 'err' ? 'err' : 'accent'} />}
    </>
  );

  if (!onPress) return <View style={rowStyle}>{content}</View>;
  return (
    <AppPress
      onPress={onPress}
      haptic={isChosen === undefined ? 'light' : 'selection'}
      disabled={disabled}
      ownLook={disabled}
      accessibilityRole={isChosen === undefined ? 'button' : 'radio'}
      aria-checked={isChosen}
      accessibilityLabel={[accessibilityLabel, rightLabel].filter(Boolean).join(', ')}
      style={rowStyle}
    >
      {content}
    </AppPress>
  );
}

/** Lets a line end after a short fact, never within it: "Бот вкл · Водяной знак выкл". */
const keepFactsWhole = (text: string) =>
  text
    .split(' · ')
    .map((fact) => (fact.length > LONGEST_WHOLE ? fact : fact.replaceAll(' ', '\u00A0')))
    .join(' · ');

/** Fits into a line on the smallest phones with large letters too. */
const LONGEST_WHOLE = 18;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingVertical: Spacing.md,
  },
  padded: { paddingHorizontal: Spacing.lg },
  left: { flexShrink: 0, marginRight: Spacing.md },
  right: { flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  texts: { flex: 1, minWidth: 0, paddingRight: Spacing.sm },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  title: { flex: 1 },
  subtitle: { lineHeight: 16, marginTop: 2 },
});
