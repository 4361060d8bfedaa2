import { StyleSheet } from 'react-native';
import { AppLink } from '@/ui/kit/AppLink';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  destructive?: boolean;
  /** Inside a row that has its own margins. */
  inline?: boolean;
};

/** A button that looks like a word, in a row of its own. */
export function TeamTextAction({ destructive = false, inline = false, ...link }: Props) {
  return (
    <AppLink
      {...link}
      tone={destructive ? 'err' : 'accent'}
      style={[styles.press, !inline && styles.aside]}
    />
  );
}

const styles = StyleSheet.create({
  press: { minHeight: 44 },
  aside: { marginHorizontal: Spacing.lg },
});
