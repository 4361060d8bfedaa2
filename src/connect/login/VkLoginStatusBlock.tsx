import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ButtonPair } from '@/ui/kit/ButtonPair';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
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
  /** Names of communities. */
  groupsWithoutRights: readonly string[];
  onCheck: () => void;
  onCancel: () => void;
  onNotMe: () => void;
};

/** The progress of a running login, or its outcome. */
export function VkLoginStatusBlock({
  state,
  groupsWithoutRights,
  onCheck,
  onCancel,
  onNotMe,
}: Props) {
  const { ink } = useAppTheme();
  const { phase, done, error, slow, runningAction } = state;
  const check = (
    <AppButton
      title={BUTTON_CHECK}
      variant="secondary"
      loading={runningAction === 'check'}
      disabled={runningAction === 'cancel'}
      onPress={onCheck}
    />
  );
  switch (phase) {
    case 'idle':
      return null;
    case 'opening':
    case 'waiting':
      return (
        <AppCard outline="border">
          <View style={styles.line} aria-live="polite">
            <ActivityIndicator color={ink.accent} />
            <AppText style={styles.fill}>{WAITING_TEXT}</AppText>
          </View>
          {slow && (
            <ButtonPair>
              {check}
              <AppButton
                title={BUTTON_CANCEL}
                variant="secondary"
                loading={runningAction === 'cancel'}
                onPress={onCancel}
              />
            </ButtonPair>
          )}
        </AppCard>
      );
    case 'done':
      return (
        <AppCard outline="ok">
          <VkAccountCard
            name={done?.name ?? ''}
            photoUrl={done?.photoUrl ?? ''}
            scopes={done?.scopes ?? []}
            groupsWithoutRights={groupsWithoutRights}
            title={`${LOGGED_IN_AS} ${done?.name ?? ''}`}
          />
          <AppLink title={NOT_ME} onPress={onNotMe} />
        </AppCard>
      );
    case 'error':
      return (
        <AppCard outline="err">
          <AppText tone="err" accessibilityRole="alert">
            {error}
          </AppText>
        </AppCard>
      );
    default:
      return (
        <AppCard outline="warn">
          <AppText accessibilityRole="alert">
            {phase === 'timeout' ? TIMEOUT_TEXT : CANCELLED_TEXT}
          </AppText>
          {check}
        </AppCard>
      );
  }
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1 },
});
