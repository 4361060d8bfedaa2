import { useState } from 'react';
import { Linking, Share } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { SUPPORT_EMAIL } from '@/support/supportContacts';
import { showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { buildCommunitySettingsUrl } from './buildCommunitySettingsUrl';
import type { CommunityKeyRow } from './CommunityKeyRow';
import { saveCommunityKey, skipCommunityKey } from './changeCommunity';
import { type CheckedKey, checkCommunityKey, keyIn } from './checkCommunityKey';
import { communityKeyInstructions, SKIP_CONFIRM } from './communityKeyTexts';

const NO_LINK_TEXT = `Не удалось собрать ссылку ВКонтакте. Напишите нам${SUPPORT_EMAIL && ` на ${SUPPORT_EMAIL}`}, сам ключ в письме не присылайте.`;

type Options = {
  onBusy?: (busy: boolean) => void;
  onSaved?: (row: CommunityKeyRow) => void;
};

type Work = { id: string; doing: 'check' | 'save' };

/** What can be done about a community's key. Every failure ends as `error`. */
export function useCommunityKeyActions({ onBusy, onSaved }: Options = {}) {
  /** The community whose request runs. */
  const [work, setWork] = useState<Work | null>(null);
  const [error, setError] = useState('');
  const isMounted = useMounted();

  async function run(next: Work, task: () => Promise<void>) {
    setWork(next);
    onBusy?.(true);
    setError('');
    try {
      await task();
    } catch (failure) {
      const text = extractErrorMessage(failure);
      if (isMounted.current) setError(text);
      else toast.error(text);
    }
    setWork(null);
    onBusy?.(false);
  }

  function withLink(row: CommunityKeyRow, use: (url: string) => Promise<unknown>, failed: string) {
    const url = buildCommunitySettingsUrl(row.id);
    if (url) use(url).catch(() => setError(failed));
    else setError(NO_LINK_TEXT);
  }

  const save = (row: CommunityKeyRow, checked: CheckedKey) =>
    run({ id: row.id, doing: 'save' }, async () => {
      await saveCommunityKey(row, checked);
      onSaved?.(row);
    });

  return {
    work,
    busy: work !== null,
    error,
    setError,

    openVk(row: CommunityKeyRow) {
      setError('');
      withLink(row, (url) => Linking.openURL(url), 'Не удалось открыть ВКонтакте.');
    },

    share(row: CommunityKeyRow) {
      withLink(
        row,
        (url) => Share.share({ message: communityKeyInstructions(row.name, url) }),
        'Не удалось отправить инструкцию. Покажите администратору раздел «Как получить ключ» ниже.',
      );
    },

    submit: (row: CommunityKeyRow, text: string) =>
      run({ id: row.id, doing: 'check' }, async () => {
        const key = keyIn(text);
        if (!key) return;
        const checked = await checkCommunityKey(row, key);
        const { title, text: question } = checked.question;
        void ask(title, question, 'Сохранить', () => save(row, checked));
      }),

    skip(row: CommunityKeyRow) {
      void ask('Не нужно в этом сообществе', SKIP_CONFIRM(row.name), 'Не нужно', () =>
        run({ id: row.id, doing: 'save' }, () => skipCommunityKey(row)),
      );
    },
  };
}

/** The question can outlive the account that it was asked for. */
async function ask(title: string, message: string, yes: string, act: () => Promise<void>) {
  const session = captureAccountSession();
  if ((await showConfirm({ title, message, yes })) && isAccountSessionCurrent(session)) await act();
}
