/*
 * Wraps AppInput in a bordered box with the field's error below it and, for passwords, an eye
 * button. The text belongs to the parent and passes through sanitizeText on its way there; only
 * focus and password visibility are kept here.
 */
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { type ComponentProps, type ComponentRef, type RefObject, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export type FieldHandle = ComponentRef<typeof TextInput>;

/**
 * The outline depends on focus and blur, so callers can't pass handlers of their own for these.
 */
type Props = Omit<ComponentProps<typeof AppInput>, 'onChangeText' | 'onFocus' | 'onBlur'> & {
  onChangeText: (text: string) => void;
  /** The service's validation error for this field. */
  error?: string;
  /** Hidden while typed, with a button that shows it. */
  password?: boolean;
  /** The field that the keyboard's "next" button moves to. */
  next?: RefObject<FieldHandle | null>;
};

/**
 * The order of props on AppInput matters: a caller's returnKeyType or onSubmitEditing beats the
 * defaults that come with next, while the handlers and secureTextEntry written after the rest
 * can't be replaced.
 */
export function SignInField({ onChangeText, error, password = false, next, ...input }: Props) {
  const { colors } = useAppTheme();
  const [isFocused, setIsFocused] = useState(false);
  const [isShown, setIsShown] = useState(false);
  // An error outranks focus, so a refused field keeps the error colour while it is being
  // corrected.
  const outline = error ? colors.err : isFocused ? colors.accent : colors.border;
  return (
    <View style={styles.field}>
      <View style={[styles.box, { backgroundColor: colors.g1, borderColor: outline }]}>
        <AppInput
          {...(next && {
            returnKeyType: 'next',
            submitBehavior: 'submit',
            // The 'submit' behaviour keeps the keyboard open while the focus moves on. The ref is
            // read at the press, so it may still be empty during render.
            onSubmitEditing: () => next.current?.focus(),
          })}
          {...input}
          onChangeText={(text) => onChangeText(sanitizeText(text))}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
          secureTextEntry={password && !isShown}
          accessibilityHint={error}
          style={styles.input}
        />
        {password && (
          <IconButton
            icon={isShown ? EyeOff : Eye}
            label={isShown ? 'Скрыть пароль' : 'Показать пароль'}
            size="sm"
            tone="sub"
            onPress={() => setIsShown(!isShown)}
            style={styles.eye}
          />
        )}
      </View>
      {error && (
        <AppText tone="err" aria-live="polite" style={styles.error}>
          {error}
        </AppText>
      )}
    </View>
  );
}

/**
 * The caller's props come last, so registration can replace the username autofill hint with email.
 */
export const EmailField = (props: Props) => (
  <SignInField
    placeholder="Email"
    keyboardType="email-address"
    autoComplete="username"
    {...props}
  />
);

const styles = StyleSheet.create({
  field: { gap: Spacing.xs },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1.5,
    borderRadius: Radius.lg,
    overflow: 'hidden',
  },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    paddingHorizontal: Spacing.lg,
    backgroundColor: 'transparent',
  },
  eye: { width: 48, height: 48 },
  error: { lineHeight: 18, paddingHorizontal: Spacing.xs },
});
