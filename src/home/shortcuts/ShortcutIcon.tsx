import { StyleSheet, View } from 'react-native';
import { getTint } from '@/ui/colors/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import { shortcutIcons } from './shortcutIcons';

/** The icon of a shortcut's type in lists; nothing for an unknown type. */
export function ShortcutIcon({ type }: { type: string }) {
  const { colors } = useAppTheme();
  const icon = shortcutIcons[type];
  if (!icon) return null;
  return (
    <View style={[styles.square, { backgroundColor: getTint(colors.accent) }]}>
      <AppIcon icon={icon} tone="accent" />
    </View>
  );
}

const styles = StyleSheet.create({
  square: {
    width: 32,
    height: 32,
    borderRadius: Radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
