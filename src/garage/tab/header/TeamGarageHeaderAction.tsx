import Users from 'lucide-react-native/icons/users';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** An invitation waits for an answer. */
  pending?: boolean;
  onPress: () => void;
};

/** Opens the page of the user's teams. */
export function TeamGarageHeaderAction({ pending = false, onPress }: Props) {
  const { fills } = useAppTheme();
  const fontScale = useFontScale();
  const hasRoom = useWindowDimensions().width / fontScale >= ROOM;
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={pending ? 'Команда, есть приглашение' : 'Команда'}
      style={styles.action}
    >
      <AppIcon icon={Users} size={hasRoom ? 'sm' : 'md'} tone="accent" />
      {hasRoom && (
        <AppText variant="note" weight="semibold" tone="accent">
          Команда
        </AppText>
      )}
      {pending && <View style={[styles.dot, { backgroundColor: fills.accent }]} />}
    </AppPress>
  );
}

const DOT = 6;
/** In a narrower window, or with larger letters, the name of the community beside it needs the room. */
const ROOM = 400;

const styles = StyleSheet.create({
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    minHeight: 40,
    paddingLeft: Spacing.xs,
  },
  dot: { width: DOT, height: DOT, borderRadius: Radius.full },
});
