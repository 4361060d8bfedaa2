/*
 * Collects a name, an email, a password and two separate consents, and sends them through
 * useAuthApi. The typed values live in the screen's state, while loading and both kinds of error
 * come from the hook and flow into the button, the fields and the layout. Nothing is sent until
 * the fields are filled, both boxes are ticked and no request is running. A refusal moves the
 * focus to the first field that it names.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { openSitePage } from '@/core/api/openSitePage';
import { SubmitButton } from '@/ui/form/SubmitButton';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { EmailField, type FieldHandle, SignInField } from './SignInField';
import { SignInLayout } from './SignInLayout';
import { TextLink } from './TextLink';
import { useAuthApi } from './useAuthApi';

/**
 * ConsentRow puts the spaces between the pieces, so this list reads «Принимаю оферту и политику
 * конфиденциальности». A link's text is also its React key and must be unique within its sentence.
 */
const terms = [
  { text: 'Принимаю' },
  { text: 'оферту', path: '/oferta' },
  { text: 'и' },
  { text: 'политику конфиденциальности', path: '/privacy' },
];
const dataProcessing = [
  { text: 'Даю' },
  { text: 'согласие на обработку персональных данных', path: '/consent' },
];

export function RegisterScreen({ onGoLogin }: { onGoLogin: () => void }) {
  const { register, loading, error, fieldErrors } = useAuthApi();
  const [name, setName] = useState('');
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [hasAcceptedTerms, setHasAcceptedTerms] = useState(false);
  const [hasConsented, setHasConsented] = useState(false);
  const nameField = useRef<FieldHandle>(null);
  const emailField = useRef<FieldHandle>(null);
  const passwordField = useRef<FieldHandle>(null);

  // Text made only of spaces counts as empty, in the password too.
  const isFilled = [name, email, password].every((text) => text.trim());
  const isReady = isFilled && hasAcceptedTerms && hasConsented && !loading;
  // Holds the first message among these fields, if there is one. A refusal about another key, such
  // as terms_accepted, leaves it empty, so the layout still shows the general error.
  const isShownBesideField = fieldErrors.name || fieldErrors.email || fieldErrors.password;

  // On a small screen the refused field may have scrolled away.
  useEffect(() => {
    // The order follows the form: with both email and password refused, the email gets the focus.
    // This relies on fieldErrors staying the same object between answers; a new one on each render
    // would pull the focus back at every keystroke.
    if (fieldErrors.name) nameField.current?.focus();
    else if (fieldErrors.email) emailField.current?.focus();
    else if (fieldErrors.password) passwordField.current?.focus();
  }, [fieldErrors]);

  function submit() {
    // The keyboard's done key calls submit too, and the button's disabled state doesn't stop that.
    if (!isReady) return;
    // Name and email lose their outer spaces, but in a password spaces count, so it goes out as
    // typed. The hook reports a failure through error and fieldErrors, so the rejection only has
    // to be kept from going unhandled.
    register({
      name: name.trim(),
      email: email.trim(),
      password,
      terms_accepted: hasAcceptedTerms,
      data_processing_consent: hasConsented,
    }).catch(() => {});
  }

  return (
    <SignInLayout
      error={isShownBesideField ? null : error}
      actions={
        <SubmitButton
          title="Зарегистрироваться"
          busyTitle="Регистрация..."
          onPress={submit}
          disabled={!isReady}
          isBusy={loading}
        />
      }
      footer={<TextLink question="Уже есть аккаунт?" title="Войти" onPress={onGoLogin} />}
    >
      <SignInField
        ref={nameField}
        placeholder="Имя"
        value={name}
        onChangeText={setName}
        error={fieldErrors.name}
        autoFocus
        autoCapitalize="words"
        autoComplete="name"
        next={emailField}
      />
      <EmailField
        ref={emailField}
        value={email}
        onChangeText={setEmail}
        error={fieldErrors.email}
        autoComplete="email"
        next={passwordField}
      />
      <SignInField
        ref={passwordField}
        password
        placeholder="Пароль (мин. 6 символов)"
        value={password}
        onChangeText={setPassword}
        error={fieldErrors.password}
        autoComplete="new-password"
        returnKeyType="done"
        onSubmitEditing={submit}
      />
      <ConsentRow
        sentence={terms}
        checked={hasAcceptedTerms}
        onToggle={() => setHasAcceptedTerms(!hasAcceptedTerms)}
      />
      <ConsentRow
        sentence={dataProcessing}
        checked={hasConsented}
        onToggle={() => setHasConsented(!hasConsented)}
      />
    </SignInLayout>
  );
}

/** A piece of the sentence; one with a path opens that page of the service's web site. */
type Piece = { text: string; path?: string };

type ConsentRowProps = { sentence: Piece[]; checked: boolean; onToggle: () => void };

/**
 * The row and its check mark call the same onToggle, and the parent owns the state. A link inside
 * the sentence takes its own press, so opening a page doesn't tick the box.
 */
function ConsentRow({ sentence, checked, onToggle }: ConsentRowProps) {
  const { ink } = useAppTheme();
  return (
    // Screen readers press the check mark; the row around it is a larger target for the finger.
    <AppPress accessible={false} tabIndex={-1} onPress={onToggle} style={styles.row}>
      <CheckMark
        checked={checked}
        onToggle={onToggle}
        accessibilityLabel={sentence.map(({ text }) => text).join(' ')}
      />
      <AppText tone="sub" style={styles.sentence}>
        {sentence.map(({ text, path }, index) => [
          index > 0 && ' ',
          path ? (
            <Text
              key={text}
              accessibilityRole="link"
              onPress={() => void openSitePage(path)}
              style={{ color: ink.accent }}
            >
              {text}
            </Text>
          ) : (
            text
          ),
        ])}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
    // Aligns the visible box with the fields, not its larger touch target.
    marginLeft: -Spacing.xs,
  },
  sentence: { flex: 1, lineHeight: 20 },
});
