import { useAuth } from '@/core/session/useAuth';
import { buildSettings } from '@/platform/build/buildSettings';
import { SignInScreens } from '@/signin/SignInScreens';
import { EntryGate } from './EntryGate';
import { MainAppContent } from './MainAppContent';

export function AuthGate() {
  const isAuthenticated = useAuth((state) => state.isAuthenticated);
  if (!isAuthenticated) return <SignInScreens />;
  if (!buildSettings.wizardOnStart) return <MainAppContent />;
  return <EntryGate />;
}
