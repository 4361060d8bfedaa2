import { EntryGate } from '@/connect/entry/EntryGate';
import { useAuth } from '@/core/session/useAuth';
import { buildSettings } from '@/platform/build/buildSettings';
import { SignInScreens } from '@/signin/SignInScreens';
import { MainAppContent } from './MainAppContent';

export function AuthGate() {
  const isAuthenticated = useAuth((state) => state.isAuthenticated);
  if (!isAuthenticated) return <SignInScreens />;
  if (!buildSettings.wizardOnStart) return <MainAppContent />;
  return (
    <EntryGate>
      <MainAppContent />
    </EntryGate>
  );
}
