import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = {
  count: number | undefined;
  isError?: boolean;
  /** Shows numbers above 99 too. */
  isExact?: boolean;
};

/** A badge with a count, on a row or a tab; hidden for 0. */
export function CountPill({ count = 0, isError = false, isExact = false }: Props) {
  const { fills } = useAppTheme();
  if (count <= 0) return null;
  return (
    <View style={[styles.pill, { backgroundColor: isError ? fills.err : fills.accent }]}>
      <AppText variant="tiny" weight="semibold" tone="onAccent" style={styles.count}>
        {count > 99 && !isExact ? '99+' : count}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    minWidth: 18,
    minHeight: 18,
    paddingHorizontal: 5,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // Digits alone are centred without being raised.
  count: { top: 0 },
});
