import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconSize, IconStroke } from '@/ui/tokens';

type Props = { icon: LucideIcon; size?: keyof typeof IconSize | number; tone?: Tone };

/** The component for all icons: `<AppIcon icon={House} tone="sub" />`. */
export function AppIcon({ icon: Icon, size = 'sm', tone = 'sub' }: Props) {
  const { ink } = useAppTheme();
  const points = typeof size === 'number' ? size : IconSize[size];
  return <Icon size={points} strokeWidth={IconStroke} color={ink[tone]} style={styles.icon} />;
}

// A browser would shrink the icon beside a long text.
const styles = StyleSheet.create({ icon: { flexShrink: 0 } });
