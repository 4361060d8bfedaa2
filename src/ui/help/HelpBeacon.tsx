import CircleHelp from 'lucide-react-native/icons/circle-question-mark';
import { Keyboard, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { hapticLight } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconStroke } from '@/ui/tokens';
import { HELP_BEACONS, type HelpTopic } from './helpBeacons';

type Props = {
  topic: HelpTopic;
  size?: number;
  color?: string;
  hitSlop?: number;
  style?: StyleProp<ViewStyle>;
};

/** The small question mark beside a title or an option: opens help where that thing is explained. */
export function HelpBeacon({ topic, size = 16, color, hitSlop = 12, style }: Props) {
  const { colors } = useAppTheme();
  const { openHelp } = useTabNavigation();
  const { page, anchor, title } = HELP_BEACONS[topic];

  const open = () => {
    Keyboard.dismiss();
    hapticLight();
    openHelp({ page, anchor });
  };

  return (
    <Pressable
      onPress={open}
      hitSlop={hitSlop}
      accessibilityRole="button"
      accessibilityLabel={`Справка: ${title}`}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, style]}
    >
      <CircleHelp size={size} strokeWidth={IconStroke} color={color ?? colors.sub} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
