import { useEffect, useEffectEvent, useState } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { refreshSettings } from '@/core/settings/settings';
import { nextStepAfterLogin, type SetupStep, setupStatus } from '@/core/vkSetup/setupStatus';
import { onSharedKey } from '@/core/vkSetup/sharedKeys';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import { showAlert } from '@/platform/dialogs/alert';
import type { Settings } from '@/records/settings/settings';
import { useMounted } from '@/ui/useMounted';

export const ALL_STEPS = [
  { id: 'personal_key', title: 'Вход ВКонтакте' },
  { id: 'community', title: 'Сообщество' },
  { id: 'community_key', title: 'Ключ сообщества' },
] as const;

export const stepNumber = (step: SetupStep) =>
  step === 'done' ? ALL_STEPS.length - 1 : ALL_STEPS.findIndex(({ id }) => id === step);

/** State of the setup wizard: its current step, and where each step leads. */
export function useConnectFlow(startStep: SetupStep, onFinished: () => void) {
  const [start] = useState(() => stepNumber(startStep));
  const isMounted = useMounted();
  const [index, setIndex] = useState(start);
  const [busy, setBusy] = useState(false);
  const [sharedKey, setSharedKey] = useState<VkKeyMatch | null>(null);
  // A key shared from another app is handled first; the step that it interrupts stays mounted underneath.
  const [isSharedKeyOpen, setIsSharedKeyOpen] = useState(false);
  const [isCompleted, setIsCompleted] = useState(false);
  const keyStep = stepNumber('community_key');

  useEffect(
    () =>
      onSharedKey((match) => {
        if (match.kind !== 'community') return;
        setSharedKey(match);
        setIsSharedKeyOpen(true);
      }),
    [],
  );

  // A save that ends while a shared key is on screen must not close the wizard.
  const isFinished = isCompleted && !isSharedKeyOpen;
  const leave = useEffectEvent(onFinished);
  useEffect(() => {
    if (isFinished) leave();
  }, [isFinished]);

  function finish() {
    // The shared key's community may just have been added in this step.
    if (sharedKey) setIsSharedKeyOpen(true);
    setIsCompleted(true);
  }

  function goToNextStep(settings: Settings) {
    const next = nextStepAfterLogin(setupStatus(settings));
    // Posts can be published without a community key, so only a wizard that was opened for keys goes on
    // to them.
    if (next === 'community' || (next === 'community_key' && start === keyStep)) {
      setIndex(stepNumber(next));
    } else finish();
  }

  return {
    step: ALL_STEPS[index]?.id,
    isSharedKeyOpen,
    busy,
    setBusy,
    sharedKey,
    clearSharedKey: () => setSharedKey(null),
    goToNextStep,
    /** Reloads the settings, which decide on the next step. */
    async checkConnection() {
      setBusy(true);
      try {
        goToNextStep(await refreshSettings());
      } catch (error) {
        if (isMounted.current) {
          showAlert('Не удалось проверить подключение', extractErrorMessage(error));
        }
      }
      setBusy(false);
    },
    finish,
    leaveKeyStep() {
      setSharedKey(null);
      setIsSharedKeyOpen(false);
      if (index === keyStep) setIsCompleted(true);
    },
    addCommunity() {
      setIsSharedKeyOpen(false);
      // The wizard had ended: reopen it at the community step, since the shared key needs its community.
      if (isCompleted || index === keyStep) setIndex(stepNumber('community'));
      setIsCompleted(false);
    },
    goBack: index > start && !busy && !isSharedKeyOpen ? () => setIndex(index - 1) : undefined,
  };
}
