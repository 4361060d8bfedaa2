import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconSize, IconStroke } from '@/ui/tokens';

type Props = { icon: LucideIcon; size?: keyof typeof IconSize | number; tone?: Tone };

/** Every line icon: `<AppIcon icon={House} tone="sub" />`. */
export function AppIcon({ icon: Icon, size = 'sm', tone = 'sub' }: Props) {
  const { ink } = useAppTheme();
  const points = typeof size === 'number' ? size : IconSize[size];
  return <Icon size={points} strokeWidth={IconStroke} color={ink[tone]} style={styles.icon} />;
}

// Beside a long text the browser would squeeze it.
const styles = StyleSheet.create({ icon: { flexShrink: 0 } });
