import { useEffect } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/core/useAuth';
import { useAppTheme } from '@/ui/ThemeProvider';
import { MainAppContent } from './MainAppContent';
import { SignInForm } from './SignInForm';

export function AuthGate() {
  const { colors } = useAppTheme();
  const isLoading = useAuth((state) => state.isLoading);
  const isAuthenticated = useAuth((state) => state.isAuthenticated);

  useEffect(() => {
    void useAuth.getState().hydrate();
  }, []);

  if (isLoading) return <View style={{ flex: 1, backgroundColor: colors.bg }} />;
  return isAuthenticated ? <MainAppContent /> : <SignInForm />;
}
