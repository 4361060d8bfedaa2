import { lazy, type PropsWithChildren, Suspense, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ConnectFlow } from '@/connect/ConnectFlow';
import { decideGate, type EntryGateDecision } from '@/connect/entry/decideGate';
import { StepDone } from '@/connect/entry/StepDone';
import { useSharedKeys } from '@/connect/entry/useSharedKeys';
import { logFailure } from '@/core/errors/localLog';
import { accountStorageKey, captureAccountSession } from '@/core/session/accountSession';
import { fetchSettings } from '@/core/settings/settings';
import { prepareEditorEntry } from '@/garage/data/scope/prepareEditorEntry';
import { HelpOverlay } from '@/help/HelpOverlay';
import { TabNavigationProvider } from '@/navigation/TabNavigationContext';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { hasEditorWorkspace } from '@/team/data/editorWorkspaces';
import { ScreenInsetsScope } from '@/ui/layout/ScreenInsetsScope';
import { SideMargins } from '@/ui/layout/SideMargins';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useMounted } from '@/ui/useMounted';
import { MainAppContent } from './MainAppContent';

const TeamScreen = lazy(async () => ({ default: (await import('@/team/TeamScreen')).TeamScreen }));

const FLAG = '@onboarding_completed';

const markCompleted = (key: string) =>
  setDeviceItem(key, 'true').catch((error: Error) =>
    // Without the flag the next start decides again.
    logFailure('Entry gate: flag not kept:', error),
  );

async function loadEntryGate(key: string): Promise<EntryGateDecision> {
  const flag = await getDeviceItem(key).catch(() => null);
  if (flag === 'true') return decideGate(flag, null);
  const isEditor = hasEditorWorkspace();
  const settings = await fetchSettings(captureAccountSession()).catch(() => null);
  const decision = decideGate(flag, settings);
  if (decision.setFlagTrue) await markCompleted(key);
  // Not remembered, because he can lose the team again.
  if (decision.show === 'flow' && (await isEditor)) return { show: 'main' };
  return decision;
}

/** Takes a new account through the setup wizard, or to the team that has invited it, before it shows the app. */
export function EntryGate() {
  const [key] = useState(() => accountStorageKey(FLAG));
  const [decision, setDecision] = useState<EntryGateDecision>();
  const [page, setPage] = useState<'wizard' | 'team' | 'done'>('wizard');
  useEffect(() => {
    void loadEntryGate(key).then(setDecision);
  }, [key]);
  useSharedKeys(decision?.show === 'flow' && page === 'wizard');

  if (!decision) return null;
  // Whoever comes from his team wants its posts.
  if (decision.show === 'main') {
    return <MainAppContent initialTab={page === 'team' ? 'garage' : 'home'} />;
  }
  return (
    // The wizard is where communities are connected, and the only page to go to from a team.
    <HelpHost onLeave={() => setPage((shown) => (shown === 'team' ? 'wizard' : shown))}>
      {page === 'wizard' && (
        <ConnectFlow
          startStep={decision.startStep}
          onOpenTeam={() => setPage('team')}
          onComplete={() => setPage('done')}
        />
      )}
      {page === 'team' && (
        <TeamPage
          onBack={() => setPage('wizard')}
          onEnterGarage={() => setDecision({ show: 'main' })}
        />
      )}
      {page === 'done' && (
        <StepDone
          onStart={() => {
            void markCompleted(key);
            setDecision({ show: 'main' });
          }}
        />
      )}
    </HelpHost>
  );
}

const nothing = () => {};

/** Lets pages that are shown before the main app open help. `onLeave`: one of them leads to a tab of the app. */
function HelpHost({ onLeave, children }: PropsWithChildren<{ onLeave: () => void }>) {
  return (
    <TabNavigationProvider activeTabKey="settings" goToTab={onLeave} setSwipeEnabled={nothing}>
      <SideMargins>{children}</SideMargins>
      <HelpOverlay />
    </TabNavigationProvider>
  );
}

function TeamPage({ onBack, onEnterGarage }: { onBack: () => void; onEnterGarage: () => void }) {
  const { colors } = useAppTheme();
  const { top } = useSafeAreaInsets();
  const isMounted = useMounted();
  async function enterGarage(workspaceId: string) {
    await prepareEditorEntry(workspaceId, () => isMounted.current);
    onEnterGarage();
  }
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg, paddingTop: top }]}>
      <ScreenInsetsScope consumed>
        <Suspense>
          <TeamScreen onBack={onBack} onAccepted={enterGarage} />
        </Suspense>
      </ScreenInsetsScope>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
