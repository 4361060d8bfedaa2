import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { checkServer } from '@/core/service/checkServer';
import { changeServer, type OwnServer } from '@/core/service/ownServer';
import { type ServerOverride, trimSlashes } from '@/core/service/serviceAddress';
import { useServerOverride } from '@/core/service/useServerOverride';
import { useAuth } from '@/core/session/useAuth';
import { showAlert } from '@/platform/dialogs/alert';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { toast } from '@/ui/toast';
import { Spacing } from '@/ui/tokens';

/** Points the app at somebody's own server, or back at the usual one. */
export function ServerOverrideSection() {
  const stored = useServerOverride();
  return stored && <ServerFields key={stored.url} stored={stored} />;
}

function ServerFields({ stored }: { stored: ServerOverride }) {
  const { colors } = useAppTheme();
  const [url, setUrl] = useState(stored.url ?? '');
  const [apiKey, setApiKey] = useState(stored.apiKey ?? '');
  const [checking, setChecking] = useState<string>();
  const [found, setFound] = useState({ server: '', text: '' });
  const [isSaving, setIsSaving] = useState(false);

  const typed: OwnServer = { url: trimSlashes(url.trim()), apiKey: apiKey.trim() };
  // What was found out about one server must not stand beside another.
  const server = JSON.stringify(typed);
  const text = found.server === server ? found.text : '';
  const isStored = typed.url === (stored.url ?? '') && typed.apiKey === (stored.apiKey ?? '');
  const isUsable = /^https?:\/\/[^\s/?#]+\S*$/i.test(typed.url);

  async function check() {
    setChecking(server);
    const answer = isUsable ? await checkServer(typed) : NO_ADDRESS_TEXT;
    setFound({ server, text: answer });
    setChecking((latest) => (latest === server ? undefined : latest));
  }

  async function save() {
    setIsSaving(true);
    try {
      await changeServer(typed.url ? typed : null);
      toast.info(typed.url ? 'Сервер переопределён' : 'Переопределение сервера удалено');
    } catch {
      toast.error('Ошибка сохранения');
    }
    setIsSaving(false);
  }

  function askToSave() {
    if (typed.url && !isUsable) setFound({ server, text: NO_ADDRESS_TEXT });
    else if (!useAuth.getState().isAuthenticated) void save();
    else {
      showAlert('Сменить сервер?', QUESTION, [
        { text: 'Отмена', style: 'cancel' },
        { text: 'Выйти и сменить', style: 'destructive', onPress: () => void save() },
      ]);
    }
  }

  return (
    <>
      <SectionLabel>Подключение к серверу</SectionLabel>
      <View style={[settingsStyles.card, styles.card, { backgroundColor: colors.g1 }]}>
        <AppInput
          nested
          placeholder="Адрес сервера (http://...)"
          accessibilityLabel="Адрес сервера"
          keyboardType="url"
          value={url}
          onChangeText={(next) => setUrl(sanitizeText(next))}
        />
        <AppInput
          nested
          placeholder="API ключ"
          secureTextEntry
          value={apiKey}
          onChangeText={(next) => setApiKey(sanitizeText(next))}
        />
        {text !== '' && (
          <AppText tone={text.startsWith('✅') ? 'ok' : 'err'} accessibilityRole="alert">
            {text}
          </AppText>
        )}
        <AppButton
          title="Проверить подключение"
          variant="secondary"
          disabled={!typed.url}
          loading={checking === server}
          onPress={() => void check()}
        />
        <AppButton
          title={typed.url ? 'Сохранить' : 'Сбросить'}
          variant="secondary"
          disabled={isStored}
          loading={isSaving}
          onPress={askToSave}
        />
      </View>
    </>
  );
}

const NO_ADDRESS_TEXT = '❌ Адрес должен начинаться с http:// или https://';
const QUESTION =
  'Вы выйдете из аккаунта на этом телефоне: на другом сервере нужен свой вход. Несохранённые посты останутся и дождутся, когда вы войдёте снова.';

const styles = StyleSheet.create({ card: { gap: Spacing.md } });
