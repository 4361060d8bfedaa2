/*
 * Swaps the sign-in form and the main content whenever the auth store's `isAuthenticated` changes.
 */
import { useAuth } from '@/core/useAuth';
import { MainAppContent } from './MainAppContent';
import { SignInForm } from './SignInForm';

export function AuthGate() {
  const isAuthenticated = useAuth((state) => state.isAuthenticated);
  return isAuthenticated ? <MainAppContent /> : <SignInForm />;
}
