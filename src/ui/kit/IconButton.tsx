/*
 * Wraps an icon in a pressable and gives it a spoken name, since there is no text to read. The
 * name also takes in the subject of the card around it, which tells apart equal buttons on several
 * cards. Other press properties pass through, and `busy` also swaps the icon for a spinner in the
 * same tone.
 */
import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, StyleSheet } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress, type AppPressProps } from '@/ui/kit/AppPress';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { IconSize } from '@/ui/tokens';

type Props = Omit<AppPressProps, 'children'> & {
  icon: LucideIcon;
  /** For screen readers. */
  label: string;
  tone?: Tone;
  size?: keyof typeof IconSize | number;
};

/** A button with only an icon: `<IconButton icon={X} label="Закрыть" onPress={close} />`. */
export function IconButton({ icon, label, tone = 'text', size = 'md', style, ...press }: Props) {
  const { ink } = useAppTheme();
  // With the subject "«Ярмарка»" the label "Удалить" becomes "Удалить, «Ярмарка»"; with an empty
  // subject it stays "Удалить". It is set after the spread properties, so an `accessibilityLabel`
  // from the caller has no effect.
  const name = useNameOnCard(label);
  return (
    <AppPress
      {...press}
      accessibilityLabel={name}
      style={(state) => [styles.button, typeof style === 'function' ? style(state) : style]}
    >
      {press.busy ? (
        <ActivityIndicator size="small" color={ink[tone]} />
      ) : (
        <AppIcon icon={icon} size={size} tone={tone} />
      )}
    </AppPress>
  );
}

/**
 * The caller's style comes after this one and may override the 40 × 40 area.
 */
const styles = StyleSheet.create({
  button: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
});
