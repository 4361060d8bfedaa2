import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { StyleSheet } from 'react-native';
import { useLetterScale } from '@/platform/screen/letterScale';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { name: string; label: string; onPress: () => void };

/** Names the community that a screen is about, and opens the choice of another. */
export function GroupChip({ name, label, onPress }: Props) {
  const { colors } = useAppTheme();
  const letterScale = useLetterScale();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={label}
      style={[styles.chip, { borderColor: colors.border }]}
    >
      <AppText
        weight="medium"
        numberOfLines={1}
        style={[styles.name, { maxWidth: 110 * letterScale }]}
      >
        {name}
      </AppText>
      <AppIcon icon={ChevronDown} size={14} />
    </AppPress>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.full,
  },
  name: { flexShrink: 1 },
});
