/*
 * Draws the button that deletes all posts of a section, with their number in its label. A press
 * calls `onDeleteAll` at once: nothing is asked here.
 */
import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { count: number; onDeleteAll: () => void };

export function SectionFooter({ count, onDeleteAll }: Props) {
  const { colors } = useAppTheme();
  // An empty section gets no button, and no margin under it either.
  if (count === 0) return null;
  return (
    <AppPress onPress={onDeleteAll} style={[styles.button, { backgroundColor: colors.g1 }]}>
      <AppText variant="chip" tone="err">{`Удалить все (${count})`}</AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 44,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.lg,
    borderRadius: Radius.card,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
