import { type ReactNode, useEffect, useState } from 'react';
import { accountStorageKey, captureAccountSession } from '@/core/session/accountSession';
import { fetchSettings } from '@/core/settings/settings';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { ConnectFlow } from '../ConnectFlow';
import { decideGate, type EntryGateDecision } from './decideGate';
import { StepDone } from './StepDone';
import { useSharedKeys } from './useSharedKeys';

const FLAG = '@onboarding_completed';

const markCompleted = (key: string) =>
  setDeviceItem(key, 'true').catch((error: Error) =>
    // Without the flag the next start decides again.
    console.warn('Entry gate: flag not kept:', error.message),
  );

async function loadEntryGate(key: string): Promise<EntryGateDecision> {
  const flag = await getDeviceItem(key).catch(() => null);
  if (flag === 'true') return decideGate(flag, null);
  const settings = await fetchSettings(captureAccountSession()).catch(() => null);
  const decision = decideGate(flag, settings);
  if (decision.setFlagTrue) await markCompleted(key);
  return decision;
}

/** Takes a new account through the setup wizard before it shows the app. */
export function EntryGate({ children }: { children: ReactNode }) {
  const [key] = useState(() => accountStorageKey(FLAG));
  const [decision, setDecision] = useState<EntryGateDecision>();
  const [isConnected, setIsConnected] = useState(false);
  useEffect(() => {
    void loadEntryGate(key).then(setDecision);
  }, [key]);
  useSharedKeys(decision?.show === 'flow' && !isConnected);

  if (!decision) return null;
  if (decision.show === 'main') return children;
  if (!isConnected) {
    return (
      <ConnectFlow
        isLoginRequired
        startStep={decision.startStep}
        onComplete={() => setIsConnected(true)}
      />
    );
  }
  return (
    <StepDone
      onStart={() => {
        void markCompleted(key);
        setDecision({ show: 'main' });
      }}
    />
  );
}
