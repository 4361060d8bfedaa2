import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily } from '@/ui/tokens';

/** Beside a tab's title. The bar has one height, so this keeps its size where `CountPill` grows with the letters. */
export function CountBadge({ count }: { count: number }) {
  const { fills } = useAppTheme();
  if (count === 0) return null;
  return (
    <View style={[styles.badge, { backgroundColor: fills.accent }]}>
      <AppText allowFontScaling={false} style={styles.text}>
        {count > 99 ? '99+' : count}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    minWidth: 16,
    height: 16,
    borderRadius: 8,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { color: '#ffffff', fontFamily: FontFamily.semibold, fontSize: 10, lineHeight: 14 },
});
