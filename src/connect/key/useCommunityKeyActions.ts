/*
 * Takes a community's key from entered text to the stored settings, and handles the choice to do
 * without one. `submit` extracts and checks the key, then leaves a confirmation open; agreeing
 * starts `save`, which is a run of its own. `run` keeps `running`, `onBusy` and the error in step
 * for these requests, while opening VK and sharing bypass it and report only failures.
 */
import { useState } from 'react';
import { Linking, Share } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { saveSettings } from '@/core/settings/saveSettings';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { deleteCopiedKeys } from '@/platform/clipboard';
import { SUPPORT_EMAIL } from '@/support/supportContacts';
import { useProblem } from '@/ui/form/useProblem';
import { showConfirm } from '@/ui/showConfirm';
import { buildCommunitySettingsUrl } from './buildCommunitySettingsUrl';
import { type CheckedKey, checkCommunityKey, extractKey } from './checkCommunityKey';
import { communityKeyInstructions, SKIP_CONFIRM } from './communityKeyTexts';
import type { CommunityKeyRow } from './useCommunityKeyRows';

const NO_LINK_TEXT = `Не удалось собрать ссылку ВКонтакте. Напишите нам${SUPPORT_EMAIL && ` на ${SUPPORT_EMAIL}`}, сам ключ в письме не присылайте.`;

type Options = {
  /**
   * Gets true before a request and false after it, whether it succeeded or not.
   */
  onBusy?: (busy: boolean) => void;
  onSaved?: (row: CommunityKeyRow) => void;
};

type Running = { id: string; request: 'check' | 'save' };

/** The actions on a community's key. Their failures end up in `error`. */
export function useCommunityKeyActions({ onBusy, onSaved }: Options = {}) {
  /** The running request, and the community it is for. */
  const [running, setRunning] = useState<Running | null>(null);
  const { problem, setProblem: setError, tellProblem } = useProblem('Ключ не сохранён');

  /** False if the task has failed. */
  async function run(
    { id, name }: CommunityKeyRow,
    request: Running['request'],
    task: () => Promise<void>,
  ): Promise<boolean> {
    // A failure is caught and told here, so the returned promise doesn't reject because of the
    // task. Callers that need the outcome read the boolean.
    let isDone = true;
    setRunning({ id, request });
    onBusy?.(true);
    setError('');
    try {
      await task();
    } catch (failure) {
      isDone = false;
      tellProblem(failure, `Ключ сообщества ${quoteName(name)} не сохранён`);
    }
    // Reached after a failure too, as the catch above doesn't rethrow; otherwise the buttons would
    // stay disabled.
    setRunning(null);
    onBusy?.(false);
    return isDone;
  }

  // Doesn't wait for `use`: a rejection arrives later and sets the error. Without an address `use`
  // isn't called at all.
  function withLink(row: CommunityKeyRow, use: (url: string) => Promise<unknown>, failed: string) {
    const url = buildCommunitySettingsUrl(row.id);
    if (url) use(url).catch(() => setError(failed));
    else setError(NO_LINK_TEXT);
  }

  const save = (row: CommunityKeyRow, { key, token }: CheckedKey) =>
    run(row, 'save', async () => {
      // The order matters: if the community is gone this throws, so the copied key stays and
      // `onSaved` isn't called.
      await changeCommunity(row, { community_token: token, community_token_skipped: false });
      // The service may have stored another one than was copied.
      await deleteCopiedKeys([key]);
      onSaved?.(row);
    });

  return {
    running,
    busy: running !== null,
    error: problem ?? '',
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
      run(row, 'check', async () => {
        const key = extractKey(text);
        // An empty text ends the check quietly and counts as success, with no error and no
        // question.
        if (!key) return;
        const checked = await checkCommunityKey(row, key);
        const { title, text: question } = checked.question;
        // Not awaited, so the check ends and the screen is no longer busy while the dialog is
        // open. Awaiting it would nest the save's run inside this one.
        void ask(title, question, 'Сохранить', () => save(row, checked));
      }),

    skip(row: CommunityKeyRow) {
      // No request runs until the user agrees; declining leaves the community as it was.
      void ask('Не нужно в этом сообществе', SKIP_CONFIRM(row.name), 'Не нужно', () =>
        run(row, 'save', () => changeCommunity(row, { community_token_skipped: true })),
      );
    },
  };
}

/** Asks for a confirmation. The dialog can outlive the account's session, which is therefore checked again. */
async function ask(title: string, message: string, yes: string, act: () => Promise<unknown>) {
  // Taken before the dialog opens. If the session is no longer current when the user agrees, `act`
  // is dropped without an error, so the change can't land in another account.
  const session = captureAccountSession();
  if ((await showConfirm({ title, message, yes })) && isAccountSessionCurrent(session)) await act();
}

async function changeCommunity({ id, name }: CommunityKeyRow, change: Partial<GroupDraft>) {
  await saveSettings((form) => {
    // Searches the form as it is now, not as it was when the row was shown, since the dialog may
    // have stayed open for long.
    const target = findCommunity(form.groups, id);
    if (!target)
      throw new Error(`Сообщества ${quoteName(name)} больше нет в Razude. Добавьте его снова.`);
    // Only the found group is copied with the change; the rest of the form passes through
    // untouched.
    const groups = form.groups.map((group) => (group === target ? { ...group, ...change } : group));
    return { ...form, groups };
  });
}
