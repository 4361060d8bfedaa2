/*
 * Switches between three forms with one piece of state, starting at login; the other two get a
 * callback that leads back there.
 */
import { useEffect, useState } from 'react';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { LoginScreen } from './LoginScreen';
import { PasswordResetScreen } from './PasswordResetScreen';
import { RegisterScreen } from './RegisterScreen';

/** What the app shows while nobody is signed in: login, registration or password reset. */
export function SignInScreens() {
  const [screen, setScreen] = useState<'login' | 'register' | 'reset'>('login');
  const goLogin = () => setScreen('login');

  useEffect(() => {
    // On login no handler is set, so the back button keeps its usual effect. Elsewhere the effect
    // returns what onHardwareBack gave it, as the cleanup for when the screen changes.
    if (screen === 'login') return;
    return onHardwareBack(() => {
      setScreen('login');
      return true;
    });
  }, [screen]);

  if (screen === 'register') return <RegisterScreen onGoLogin={goLogin} />;
  if (screen === 'reset') return <PasswordResetScreen onGoLogin={goLogin} />;
  return (
    <LoginScreen
      onGoRegister={() => setScreen('register')}
      onGoPasswordReset={() => setScreen('reset')}
    />
  );
}
