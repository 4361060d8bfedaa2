import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { api } from '@/core/api';
import { extractErrorMessage } from '@/core/errorTexts';
import { useAuth } from '@/core/useAuth';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

export function SignInForm() {
  const { colors } = useAppTheme();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [isSending, setSending] = useState(false);

  async function signIn() {
    setSending(true);
    setError('');
    try {
      const { data } = await api.post('/auth/login', { email: email.trim(), password });
      await useAuth.getState().setTokens(data.access_token, data.refresh_token);
    } catch (failure) {
      setError(extractErrorMessage(failure));
    }
    setSending(false);
  }

  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <AppInput
        placeholder="Почта"
        value={email}
        onChangeText={setEmail}
        keyboardType="email-address"
      />
      <AppInput placeholder="Пароль" value={password} onChangeText={setPassword} secureTextEntry />
      {error !== '' && <Text style={{ color: colors.err }}>{error}</Text>}
      <AppButton title="Войти" onPress={signIn} loading={isSending} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', padding: Spacing.xl, gap: Spacing.md },
});
