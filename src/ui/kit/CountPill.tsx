import { StyleSheet, Text, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Radius } from '@/ui/tokens';

type Props = { count: number | undefined; fill?: string };

/** How many things wait behind a row or a tab; nothing for none. */
export function CountPill({ count = 0, fill }: Props) {
  const { colors } = useAppTheme();
  if (count <= 0) return null;
  return (
    <View style={[styles.pill, { backgroundColor: fill ?? colors.accent }]}>
      <Text style={[styles.count, { color: colors.onAccent }]}>{count > 99 ? '99+' : count}</Text>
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
  count: { fontFamily: FontFamily.semibold, fontSize: FontSize.xs },
});
