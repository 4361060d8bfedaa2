/*
 * Lets the user enter a server address and an API key, try them, and save or clear them. The
 * fields start from the stored override; their trimmed values meet in typed, which checking,
 * saving and the button states work from. Saving goes through askToSave, which refuses a malformed
 * address and asks a signed-in user first, since the change ends the session.
 */
import { useState } from 'react';
import { checkServer } from '@/core/api/checkServer';
import { changeServer, type OwnServer } from '@/core/api/ownServer';
import { type ServerOverride, trimSlashes } from '@/core/api/serviceAddress';
import { useServerOverride } from '@/core/api/useServerOverride';
import { useAuth } from '@/core/session/useAuth';
import { toast } from '@/core/toast';
import { deleteCopiedKeys } from '@/platform/clipboard';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { showConfirm } from '@/ui/showConfirm';

/** Points the app at somebody's own server, or back at the usual one. */
export function ServerOverrideSection() {
  const stored = useServerOverride();
  // The key remounts the fields when the stored address changes, because useState reads its
  // initial value only on the first render.
  return stored && <ServerFields key={stored.url} stored={stored} />;
}

function ServerFields({ stored }: { stored: ServerOverride }) {
  const [url, setUrl] = useState(stored.url ?? '');
  // Undefined means that the key field is untouched and may show the stored key. A cleared field
  // is '', which ?? keeps, so the stored key doesn't come back.
  const [typedKey, setTypedKey] = useState<string>();
  const [checking, setChecking] = useState<string>();
  const [checkResult, setCheckResult] = useState({ server: '', text: '' });
  const [isSaving, setIsSaving] = useState(false);

  // The stored key belongs to the stored server: another one must neither show nor get it.
  const apiKey =
    typedKey ?? (getOrigin(url) === getOrigin(stored.url) ? (stored.apiKey ?? '') : '');
  const typed: OwnServer = { url: trimSlashes(url.trim()), apiKey: apiKey.trim() };
  // The result of a check is shown only beside the address that it belongs to.
  const server = JSON.stringify(typed);
  const text = checkResult.server === server ? checkResult.text : '';
  // A missing stored value equals an empty field, so with no override and nothing typed the save
  // button is disabled.
  const isStored = typed.url === (stored.url ?? '') && typed.apiKey === (stored.apiKey ?? '');
  const isUsable = /^https?:\/\/[^\s/?#]+\S*$/i.test(typed.url);

  async function check() {
    setChecking(server);
    setCheckResult({ server, text: '' });
    const answer = isUsable ? await checkServer(typed) : NO_ADDRESS_TEXT;
    setCheckResult({ server, text: answer });
    // The address may have been edited and checked again during the wait, so a check may end only
    // its own spinner.
    setChecking((latest) => (latest === server ? undefined : latest));
  }

  async function save() {
    setIsSaving(true);
    try {
      await changeServer(typed.url ? typed : null);
      // Runs only after the change has succeeded, and isn't awaited, so removing the copied key
      // can't delay the save.
      if (typed.url) void deleteCopiedKeys([typed.apiKey]);
      toast.info(typed.url ? 'Сервер переопределён' : 'Переопределение сервера удалено');
    } catch {
      toast.error('Ошибка сохранения');
    }
    setIsSaving(false);
  }

  async function askToSave() {
    // An empty address skips the format check, since it means a reset. Without a sign-in there is
    // no session to lose, so no question is asked.
    if (typed.url && !isUsable) setCheckResult({ server, text: NO_ADDRESS_TEXT });
    else if (!useAuth.getState().isAuthenticated || (await showConfirm(QUESTION))) await save();
  }

  return (
    <>
      <SectionLabel>Подключение к серверу</SectionLabel>
      <SettingsCard>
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
          onChangeText={(next) => setTypedKey(sanitizeText(next))}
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
          onPress={() => void askToSave()}
        />
      </SettingsCard>
    </>
  );
}

/**
 * Gives scheme, host and port in lower case, or undefined for text that doesn't start like a web
 * address. While the key is untouched, editing just the path thus keeps the stored key in its
 * field, and another host or port empties it.
 */
const getOrigin = (url = '') => /^https?:\/\/[^/?#\\]+/i.exec(url.trim())?.[0].toLowerCase();

const NO_ADDRESS_TEXT = '❌ Адрес должен начинаться с http:// или https://';
const QUESTION = {
  title: 'Сменить сервер?',
  message:
    'Вы выйдете из аккаунта на этом телефоне: на другом сервере нужен свой вход. Несохранённые посты останутся и дождутся, когда вы войдёте снова.',
  yes: 'Выйти и сменить',
  isDestructive: true,
};
