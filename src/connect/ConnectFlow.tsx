import { StyleSheet, View } from 'react-native';
import type { SetupStep } from '@/core/vkSetup/setupStatus';
import { StepCommunity } from './communities/StepCommunity';
import { StepCommunityKey } from './key/StepCommunityKey';
import { StepVkLogin } from './login/StepVkLogin';
import type { StepFrame } from './StepLayout';
import { ALL_STEPS, stepNumber, useConnectFlow } from './useConnectFlow';

type Props = {
  startStep?: SetupStep;
  /** Limits the key step to this community. */
  onlyGroupId?: string;
  /**
   * For an account that has no screen behind the wizard yet: the login step has no "skip", but a way to its teams.
   */
  onOpenTeam?: () => void;
  onComplete: () => void;
};

/** The setup wizard: VK login, choice of communities, and their keys if it was opened for those. */
export function ConnectFlow({
  startStep = 'personal_key',
  onlyGroupId,
  onOpenTeam,
  onComplete,
}: Props) {
  const flow = useConnectFlow(startStep, onComplete);
  const frame = (id: SetupStep): StepFrame => ({
    title: ALL_STEPS[stepNumber(id)]?.title ?? '',
    step: stepNumber(id),
    totalSteps: ALL_STEPS.length,
    onBack: flow.goBack,
    onSkipAll: onOpenTeam && id === 'personal_key' ? undefined : onComplete,
  });
  return (
    <>
      {flow.step !== 'community_key' && (
        <View style={[styles.step, flow.isSharedKeyOpen && styles.under]}>
          {flow.step === 'personal_key' ? (
            <StepVkLogin
              frame={frame('personal_key')}
              busy={flow.busy}
              onNext={flow.checkConnection}
              onOpenTeam={onOpenTeam}
            />
          ) : (
            <StepCommunity
              frame={frame('community')}
              onSaved={flow.goToNextStep}
              onConfirmed={flow.checkConnection}
              onSkip={flow.finish}
              onBusy={flow.setBusy}
            />
          )}
        </View>
      )}
      {(flow.step === 'community_key' || flow.isSharedKeyOpen) && (
        <StepCommunityKey
          frame={frame('community_key')}
          onlyGroupId={onlyGroupId}
          sharedKey={flow.sharedKey}
          onSharedKeyHandled={flow.clearSharedKey}
          onAddCommunity={flow.addCommunity}
          onDone={flow.leaveKeyStep}
          onBusy={flow.setBusy}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  step: { flex: 1 },
  under: { display: 'none' },
});
