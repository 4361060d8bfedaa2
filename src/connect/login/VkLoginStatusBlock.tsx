import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { OutlinedBox } from '../OutlinedBox';
import { VkAccountCard } from './VkAccountCard';
import type { VkLoginState } from './VkLoginController';
import {
  BUTTON_CANCEL,
  BUTTON_CHECK,
  CANCELLED_TEXT,
  LOGGED_IN_AS,
  NOT_ME,
  TIMEOUT_TEXT,
  WAITING_TEXT,
} from './vkLoginTexts';

type Props = {
  state: VkLoginState;
  /** By the names that the user knows. */
  groupsWithoutRights: readonly string[];
  onCheck: () => void;
  onCancel: () => void;
  onNotMe: () => void;
};

/** How the login under way stands, or how it ended. */
export function VkLoginStatusBlock({
  state,
  groupsWithoutRights,
  onCheck,
  onCancel,
  onNotMe,
}: Props) {
  const { ink } = useAppTheme();
  const { phase, done, error, slow, asking } = state;
  const check = (
    <AppButton
      title={BUTTON_CHECK}
      variant="secondary"
      loading={asking === 'check'}
      disabled={asking === 'cancel'}
      onPress={onCheck}
    />
  );
  switch (phase) {
    case 'idle':
      return null;
    case 'opening':
    case 'waiting':
      return (
        <OutlinedBox>
          <View style={styles.line} aria-live="polite">
            <ActivityIndicator color={ink.accent} />
            <AppText style={styles.fill}>{WAITING_TEXT}</AppText>
          </View>
          {slow && (
            <View style={styles.line}>
              <View style={styles.fill}>{check}</View>
              <View style={styles.fill}>
                <AppButton
                  title={BUTTON_CANCEL}
                  variant="secondary"
                  loading={asking === 'cancel'}
                  onPress={onCancel}
                />
              </View>
            </View>
          )}
        </OutlinedBox>
      );
    case 'done':
      return (
        <OutlinedBox outline="ok">
          <VkAccountCard
            name={done?.name ?? ''}
            photoUrl={done?.photoUrl ?? ''}
            scopes={done?.scopes ?? []}
            groupsWithoutRights={groupsWithoutRights}
            title={`${LOGGED_IN_AS} ${done?.name ?? ''}`}
          />
          <AppLink title={NOT_ME} onPress={onNotMe} />
        </OutlinedBox>
      );
    case 'error':
      return (
        <OutlinedBox outline="err">
          <AppText tone="err" accessibilityRole="alert">
            {error}
          </AppText>
        </OutlinedBox>
      );
    default:
      return (
        <OutlinedBox outline="warn">
          <AppText accessibilityRole="alert">
            {phase === 'timeout' ? TIMEOUT_TEXT : CANCELLED_TEXT}
          </AppText>
          {check}
        </OutlinedBox>
      );
  }
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1 },
});
