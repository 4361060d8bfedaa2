/*
 * Asks for the final confirmation of deleting the account and sends the request. Opening the sheet
 * loads a summary from the server, which decides both the lines of explanation and whether a
 * password is needed. Submitting runs `remove`, which sends the deletion through
 * `endServerSession` and reports success to `FormSheet` as true or false. A failure becomes a text
 * inside the sheet, and the typed password stays for another attempt.
 */
import { useQuery } from '@tanstack/react-query';
import { isAxiosError, isCancel } from 'axios';
import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { endServerSession } from '@/core/session/endServerSession';
import { readDeletionSummary } from '@/records/settings/account';
import { FormSheet } from '@/ui/form/FormSheet';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { deletionLines } from './deletionLines';

type Props = {
  isOpen: boolean;
  onClose: () => void;
  email: string | undefined;
  /** Names the unsaved work on this phone that would be lost; empty if there is none. */
  phoneNote: string;
};

/** Tells what goes with the account, then deletes it for good. */
export function DeleteAccountSheet({ isOpen, onClose, email, phoneNote }: Props) {
  const { ink } = useAppTheme();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  // Loaded only while the sheet is open. Zero `staleTime` and `gcTime` make each opening ask the
  // server again, as the counts may have changed. There is no automatic retry: a failure shows the
  // button that repeats the request.
  const summary = useQuery({
    queryKey: ['auth', 'deletion-summary'],
    // The signal lets the query library abort the request when it cancels the query, for example
    // when the sheet goes away.
    queryFn: async ({ signal }) => {
      const { data } = await api.get('/auth/account/deletion-summary', { signal });
      return validateReply(data, readDeletionSummary);
    },
    enabled: isOpen,
    staleTime: 0,
    gcTime: 0,
    retry: false,
    meta: { silent: true },
  });
  // While a new summary is loading, the previous one isn't shown: it may be out of date.
  const found = summary.isFetching || summary.isError ? undefined : summary.data;
  // With no summary a password is asked for. A failed summary therefore doesn't block the
  // deletion: the sheet shows the general line, and the button works once something is typed.
  const needsPassword = found?.password_required ?? true;

  // The sheet's state outlives its closing, so the password and the error are cleared by hand.
  // Otherwise the next opening would show them again.
  function close() {
    setPassword('');
    setError('');
    onClose();
  }

  async function remove() {
    setError('');
    try {
      // `config` comes from `endServerSession` and must be passed on to the request. With axios
      // the body of a DELETE goes into `data` of the config and isn't a separate argument.
      await endServerSession(
        (config) => api.delete('/auth/account', { ...config, data: { password } }),
        'Аккаунт удалён',
      );
    } catch (failure) {
      // A cancelled request leaves no error text, but it still returns false, because the account
      // wasn't confirmed as deleted.
      if (!isCancel(failure)) setError(deletionErrorText(failure));
      return false;
    }
    return true;
  }

  // `FormSheet` takes a value and not a flag, so closed is `null`. The button is blocked while the
  // summary loads, since only then is it known whether a password is needed. The lines are their
  // own keys and so must differ from each other.
  return (
    <FormSheet
      value={isOpen || null}
      onClose={close}
      title={() => 'Удалить аккаунт?'}
      submit="Удалить навсегда"
      busyTitle="Удаляем…"
      isDestructive
      disabled={summary.isFetching || (needsPassword && password === '')}
      onSubmit={remove}
    >
      {(_, isBusy) => (
        <>
          {email && <AppText weight="medium">{`Аккаунт ${email}`}</AppText>}
          {summary.isFetching ? (
            <ActivityIndicator color={ink.accent} accessibilityLabel="Узнаём, что удалится" />
          ) : (
            [...deletionLines(found), phoneNote].filter(Boolean).map((line) => (
              <AppText key={line} tone="sub">
                {line}
              </AppText>
            ))
          )}
          {summary.isError && !summary.isFetching && (
            <AppButton
              title="Повторить загрузку сводки"
              variant="secondary"
              disabled={isBusy}
              onPress={() => void summary.refetch()}
            />
          )}
          {needsPassword && (
            <AppInput
              secureTextEntry
              placeholder="Пароль от RAZUDE"
              autoComplete="current-password"
              editable={!isBusy}
              value={password}
              onChangeText={(text) => setPassword(sanitizeText(text))}
            />
          )}
          {error !== '' && (
            <AppText tone="err" accessibilityRole="alert">
              {error}
            </AppText>
          )}
        </>
      )}
    </FormSheet>
  );
}

/**
 * Goes from the most specific cause to the most general. The unknown outcome comes before the last
 * text, because "could not delete" would be a false statement when the account may already be
 * gone.
 */
function deletionErrorText(failure: unknown): string {
  const status = clientErrorStatus(failure);
  if (status === 403) return 'Неверный пароль';
  if (status === 429) return 'Слишком много попыток, подождите минуту';
  if (isOutcomeUnknown(failure)) {
    return 'Сервер не ответил, и неизвестно, удалён ли аккаунт. Проверьте интернет и нажмите ещё раз';
  }
  // `endServerSession` gave up before it sent the request, and its error says why.
  if (!isAxiosError(failure)) return extractErrorMessage(failure);
  return 'Не удалось удалить аккаунт';
}
