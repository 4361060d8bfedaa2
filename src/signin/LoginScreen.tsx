import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useServerOverride } from '@/core/api/useServerOverride';
import { useAuth } from '@/core/session/useAuth';
import { openSupport } from '@/navigation/supportStore';
import { SubmitButton } from '@/ui/form/SubmitButton';
import { Spacing } from '@/ui/tokens';
import { ServerOverrideSection } from './ServerOverrideSection';
import { EmailField, type FieldHandle, SignInField } from './SignInField';
import { SignInLayout } from './SignInLayout';
import { TextLink } from './TextLink';
import { useAuthApi } from './useAuthApi';

const SIGN_IN_ENDED_TEXT =
  'Вход больше не действует. Войдите снова: несохранённое осталось на этом телефоне';

type Props = { onGoRegister: () => void; onGoPasswordReset: () => void };

export function LoginScreen({ onGoRegister, onGoPasswordReset }: Props) {
  const { login, loading, error, fieldErrors } = useAuthApi();
  const server = useServerOverride();
  const isSignInEnded = useAuth((state) => state.isSignInEnded);
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const emailField = useRef<FieldHandle>(null);
  const passwordField = useRef<FieldHandle>(null);

  function submit() {
    if (!email.trim()) emailField.current?.focus();
    else if (!password.trim()) passwordField.current?.focus();
    else login(email.trim(), password).catch(() => {});
  }

  return (
    <SignInLayout
      note={isSignInEnded ? SIGN_IN_ENDED_TEXT : undefined}
      error={fieldErrors.email || fieldErrors.password ? null : error}
      actions={
        <>
          <SubmitButton title="Войти" busyTitle="Вход..." onPress={submit} isBusy={loading} />
          <TextLink title="Забыли пароль?" onPress={onGoPasswordReset} />
        </>
      }
      footer={
        <>
          <TextLink question="Нет аккаунта?" title="Зарегистрироваться" onPress={onGoRegister} />
          <TextLink title="Написать в поддержку" onPress={openSupport} />
          {/* If the server's address is wrong, it can only be corrected here. */}
          {server?.url && (
            <View style={styles.server}>
              <ServerOverrideSection />
            </View>
          )}
        </>
      }
    >
      <EmailField
        ref={emailField}
        value={email}
        onChangeText={setEmail}
        error={fieldErrors.email}
        next={passwordField}
      />
      <SignInField
        ref={passwordField}
        password
        placeholder="Пароль"
        value={password}
        onChangeText={setPassword}
        error={fieldErrors.password}
        autoComplete="current-password"
        returnKeyType="go"
        onSubmitEditing={submit}
      />
    </SignInLayout>
  );
}

// Cancels the margin that the section has for settings pages.
const styles = StyleSheet.create({ server: { marginHorizontal: -Spacing.lg } });
