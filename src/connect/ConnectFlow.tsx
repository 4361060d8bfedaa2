import { StyleSheet, View } from 'react-native';
import type { SetupStep } from '@/core/vkSetup/setupStatus';
import { StepCommunity } from './communities/StepCommunity';
import { StepCommunityKey } from './key/StepCommunityKey';
import { StepVkLogin } from './login/StepVkLogin';
import type { StepFrame } from './StepLayout';
import { STEPS, stepNumber, useConnectFlow } from './useConnectFlow';

type Props = {
  startStep?: SetupStep;
  /** The key step lists this community alone. */
  onlyGroupId?: string;
  /** Without the login there is nothing behind this to skip to. */
  isLoginRequired?: boolean;
  onComplete: () => void;
};

/** Leads from an account without VK to its first communities, and to their keys when asked for them. */
export function ConnectFlow({
  startStep = 'personal_key',
  onlyGroupId,
  isLoginRequired = false,
  onComplete,
}: Props) {
  const flow = useConnectFlow(startStep, onComplete);
  const frame = (id: SetupStep): StepFrame => ({
    title: STEPS[stepNumber(id)]?.title ?? '',
    step: stepNumber(id),
    totalSteps: STEPS.length,
    onBack: flow.goBack,
    onSkipAll: isLoginRequired && id === 'personal_key' ? undefined : onComplete,
  });
  return (
    <>
      {flow.step !== 'community_key' && (
        <View style={[styles.step, flow.isKeyFirst && styles.under]}>
          {flow.step === 'personal_key' ? (
            <StepVkLogin frame={frame('personal_key')} busy={flow.busy} onNext={flow.check} />
          ) : (
            <StepCommunity
              frame={frame('community')}
              onSaved={flow.goOn}
              onSkip={flow.finish}
              onBusy={flow.setBusy}
            />
          )}
        </View>
      )}
      {(flow.step === 'community_key' || flow.isKeyFirst) && (
        <StepCommunityKey
          frame={frame('community_key')}
          onlyGroupId={onlyGroupId}
          found={flow.found}
          onFoundTaken={flow.forgetFound}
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
