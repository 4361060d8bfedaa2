import CircleHelp from 'lucide-react-native/icons/circle-question-mark';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { HELP_BEACONS, type HelpTopic } from '@/ui/help/helpBeacons';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';

type Props = { topic: HelpTopic; size?: number; style?: StyleProp<ViewStyle> };

/** A question mark beside a title or an option, which opens the help page about it. */
export function HelpBeacon({ topic, size = 16, style }: Props) {
  const { openHelp } = useNavigationActions();
  const { page, anchor, title } = HELP_BEACONS[topic];

  return (
    <AppPress
      onPress={() => openHelp({ page, anchor })}
      hitSlop={(48 - size) / 2}
      accessibilityLabel={`Справка: ${title}`}
      style={[styles.button, style]}
    >
      <AppIcon icon={CircleHelp} size={size} />
    </AppPress>
  );
}

const styles = StyleSheet.create({
  // No minimum height, because the button must not make its line of text higher.
  button: { minWidth: 0, minHeight: 0, alignItems: 'center', justifyContent: 'center' },
});
