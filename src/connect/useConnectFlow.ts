import { useEffect, useEffectEvent, useState } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { refreshSettings } from '@/core/settings/settings';
import { nextStepAfterLogin, type SetupStep, setupStatus } from '@/core/vkSetup/setupStatus';
import { onSharedKey } from '@/core/vkSetup/sharedKeys';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import { showAlert } from '@/platform/dialogs/alert';
import type { Settings } from '@/records/settings/settings';
import { useMounted } from '@/ui/useMounted';

export const STEPS = [
  { id: 'personal_key', title: 'Вход ВКонтакте' },
  { id: 'community', title: 'Сообщество' },
  { id: 'community_key', title: 'Ключ сообщества' },
] as const;

export const stepNumber = (step: SetupStep) =>
  step === 'done' ? STEPS.length - 1 : STEPS.findIndex(({ id }) => id === step);

/** Which step of the wizard is shown, and where it leads. */
export function useConnectFlow(startStep: SetupStep, onFinished: () => void) {
  const [start] = useState(() => stepNumber(startStep));
  const isMounted = useMounted();
  const [index, setIndex] = useState(start);
  const [busy, setBusy] = useState(false);
  const [found, setFound] = useState<VkKeyMatch | null>(null);
  // A shared key is dealt with first; the step it came upon goes on underneath.
  const [isKeyFirst, setIsKeyFirst] = useState(false);
  const [isOver, setIsOver] = useState(false);
  const keyStep = stepNumber('community_key');

  useEffect(
    () =>
      onSharedKey((match) => {
        if (match.kind !== 'community') return;
        setFound(match);
        setIsKeyFirst(true);
      }),
    [],
  );

  // A save that ends while a shared key is on screen must not close it.
  const isFinished = isOver && !isKeyFirst;
  const leave = useEffectEvent(onFinished);
  useEffect(() => {
    if (isFinished) leave();
  }, [isFinished]);

  function finish() {
    // Its community may only just have been added.
    if (found) setIsKeyFirst(true);
    setIsOver(true);
  }

  function goOn(settings: Settings) {
    const next = nextStepAfterLogin(setupStatus(settings));
    // Publishing works without a community's key: whoever came for something else isn't held up by it.
    if (next === 'community' || (next === 'community_key' && start === keyStep)) {
      setIndex(stepNumber(next));
    } else finish();
  }

  return {
    step: STEPS[index]?.id,
    isKeyFirst,
    busy,
    setBusy,
    found,
    forgetFound: () => setFound(null),
    goOn,
    /** After the login: what the service holds by now decides. */
    async check() {
      setBusy(true);
      try {
        goOn(await refreshSettings());
      } catch (error) {
        if (isMounted.current) {
          showAlert('Не удалось проверить подключение', extractErrorMessage(error));
        }
      }
      setBusy(false);
    },
    finish,
    leaveKeyStep() {
      setFound(null);
      setIsKeyFirst(false);
      if (index === keyStep) setIsOver(true);
    },
    addCommunity() {
      setIsKeyFirst(false);
      // What was over goes on for the key's sake.
      if (isOver || index === keyStep) setIndex(stepNumber('community'));
      setIsOver(false);
    },
    goBack: index > start && !busy && !isKeyFirst ? () => setIndex(index - 1) : undefined,
  };
}
