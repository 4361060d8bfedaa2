import Users from 'lucide-react-native/icons/users';
import { StyleSheet, View } from 'react-native';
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
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={pending ? 'Команда, есть приглашение' : 'Команда'}
      style={styles.action}
    >
      <AppIcon icon={Users} size="sm" tone="accent" />
      <AppText variant="note" weight="semibold" tone="accent">
        Команда
      </AppText>
      {pending && <View style={[styles.dot, { backgroundColor: fills.accent }]} />}
    </AppPress>
  );
}

const DOT = 6;

const styles = StyleSheet.create({
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    minHeight: 40,
    paddingHorizontal: Spacing.sm,
  },
  dot: { width: DOT, height: DOT, borderRadius: Radius.full },
});
