/*
 * Draws a round icon button whose look depends on `accent` and on being pressed, while `selected`
 * only informs assistive technology.
 */
import type { LucideIcon } from 'lucide-react-native';
import { Pressable, StyleSheet } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconStroke, Radius } from '@/ui/tokens';

type Props = {
  Icon: LucideIcon;
  label: string;
  onPress: () => void;
  /** Drawn in the accent colour. */
  accent?: boolean;
  /** For a button that switches something on and off. */
  selected?: boolean;
};

/**
 * Without `selected` the attribute stays undefined, so a plain action isn't announced as something
 * unselected. A caller that wants the chosen state to be seen as well has to pass `accent` too.
 */
export function HeaderButton({ Icon, label, onPress, accent = false, selected }: Props) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={selected}
      style={({ pressed }) => [styles.button, pressed && { backgroundColor: colors.g2 }]}
    >
      <Icon size={20} strokeWidth={IconStroke} color={accent ? colors.accent : colors.sub} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
