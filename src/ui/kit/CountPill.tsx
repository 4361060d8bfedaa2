import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = { count: number | undefined; fill?: string };

/** How many things wait behind a row or a tab; nothing for none. */
export function CountPill({ count = 0, fill }: Props) {
  const { colors } = useAppTheme();
  if (count <= 0) return null;
  return (
    <View style={[styles.pill, { backgroundColor: fill ?? colors.accent }]}>
      <AppText variant="tiny" weight="semibold" tone="onAccent">
        {count > 99 ? '99+' : count}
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
});
