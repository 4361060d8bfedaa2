import { useAuth } from '@/core/session/useAuth';
import { SignInScreens } from '@/signin/SignInScreens';
import { MainAppContent } from './MainAppContent';

export function AuthGate() {
  const isAuthenticated = useAuth((state) => state.isAuthenticated);
  return isAuthenticated ? <MainAppContent /> : <SignInScreens />;
}
