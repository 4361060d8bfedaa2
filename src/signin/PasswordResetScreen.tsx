import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { SubmitButton } from '@/ui/form/SubmitButton';
import { limitChars } from '@/ui/format/limitChars';
import { AppText } from '@/ui/kit/AppText';
import { useMounted } from '@/ui/useMounted';
import { EmailField, type FieldHandle, SignInField } from './SignInField';
import { SignInLayout } from './SignInLayout';
import { TextLink } from './TextLink';
import { useAuthApi } from './useAuthApi';

const CODE_LENGTH = 6;

export function PasswordResetScreen({ onGoLogin }: { onGoLogin: () => void }) {
  const { requestPasswordCode, resetPassword, clearError, loading, error, fieldErrors } =
    useAuthApi();
  const [phase, setPhase] = useState<'email' | 'code'>('email');
  const [email, setEmail] = useState('');
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  /** The reply was lost, but the letter may come all the same. */
  const [mayHaveCode, setMayHaveCode] = useState(false);
  const emailField = useRef<FieldHandle>(null);
  const codeField = useRef<FieldHandle>(null);
  const passwordField = useRef<FieldHandle>(null);
  const isOpen = useMounted();

  // The keyboard's button and the links work during a request too, whose outcome would count for theirs.
  async function sendCode() {
    if (loading) return;
    const address = email.trim();
    if (!address) {
      emailField.current?.focus();
      return;
    }
    try {
      await requestPasswordCode(address);
    } catch (error) {
      setMayHaveCode(isOutcomeUnknown(error));
      return;
    }
    // Another one may have been typed meanwhile.
    setEmail(address);
    // The old code would leave no room for the new one.
    setCode((typed) => (typed === code ? '' : typed));
    if (phase === 'code') toast.success('Код отправлен ещё раз');
    setPhase('code');
  }

  function enterCode() {
    clearError();
    setPhase('code');
  }

  function changeEmail() {
    if (loading) return;
    clearError();
    setPhase('email');
  }

  async function changePassword() {
    if (loading) return;
    if (!code.trim() || !password.trim()) {
      (code.trim() ? passwordField : codeField).current?.focus();
      return;
    }
    const session = captureAccountSession();
    try {
      await resetPassword(email.trim(), code.trim(), password);
    } catch {
      return;
    }
    if (!isAccountSessionCurrent(session)) return;
    toast.success('Пароль изменён, войдите с новым');
    if (isOpen.current) onGoLogin();
  }

  const footer = <TextLink question="Вспомнили пароль?" title="Войти" onPress={onGoLogin} />;

  if (phase === 'email') {
    return (
      <SignInLayout
        title="Смена пароля"
        error={fieldErrors.email ? null : error}
        actions={
          <>
            <SubmitButton
              title="Отправить код"
              busyTitle="Отправляем..."
              onPress={sendCode}
              isBusy={loading}
            />
            {mayHaveCode && !loading && (
              <TextLink question="Письмо всё же пришло?" title="Ввести код" onPress={enterCode} />
            )}
          </>
        }
        footer={footer}
      >
        <EmailField
          ref={emailField}
          value={email}
          onChangeText={setEmail}
          error={fieldErrors.email}
          returnKeyType="send"
          onSubmitEditing={sendCode}
        />
      </SignInLayout>
    );
  }
  return (
    <SignInLayout
      title="Смена пароля"
      error={fieldErrors.code || fieldErrors.new_password ? null : error}
      actions={
        <>
          <SubmitButton
            title="Сменить пароль"
            busyTitle="Меняем..."
            onPress={changePassword}
            isBusy={loading}
          />
          <TextLink title="Отправить код ещё раз" onPress={sendCode} />
        </>
      }
      footer={footer}
    >
      <AppText tone="sub" aria-live="polite" centred style={styles.hint}>
        Если такой аккаунт есть, код придёт на почту в течение минуты. Проверьте папку «Спам»
      </AppText>
      <TextLink question={email.trim()} title="Изменить" onPress={changeEmail} />
      <SignInField
        ref={codeField}
        autoFocus
        placeholder="Код из письма"
        value={code}
        // The field itself has no limit: it would cut a pasted "123-456" before its dash is gone.
        onChangeText={(text) => setCode(limitChars(text.replace(/\D/g, ''), CODE_LENGTH, code))}
        error={fieldErrors.code}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        next={passwordField}
      />
      <SignInField
        ref={passwordField}
        password
        placeholder="Новый пароль"
        value={password}
        onChangeText={setPassword}
        error={fieldErrors.new_password}
        autoComplete="new-password"
        returnKeyType="done"
        onSubmitEditing={changePassword}
      />
    </SignInLayout>
  );
}

const styles = StyleSheet.create({
  hint: { lineHeight: 20 },
});
