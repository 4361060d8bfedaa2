import { isAxiosError, isCancel } from 'axios';
import { logFailure } from '@/core/errors/localLog';
import { createNoticeChannel, showNotice } from '@/platform/notifications';
import { extractErrorMessage } from './errorTexts';
import { garageConflict } from './revisionConflict';

const quietTime = 300_000;
const channelId = 'razude_errors';
const networkWords = [
  'не удалось подключиться',
  'недоступен',
  'не отвечает',
  'время ожидания',
  'network error',
  'временно недоступен',
];

const shownAt = new Map<string, number>();
let networkShownAt = 0;
let channel: Promise<void> | undefined;

// The service's answers while VK isn't set up yet. The home screen asks for the set-up, so no notice is needed.
const setupText = /^(VK[ -]токен|Ключ ВКонтакте|Группы) не настроен/;

/** Whether a failed request is worth a system notice. */
export function shouldNotifyError(error: unknown): boolean {
  if (isCancel(error) || garageConflict(error)) return false;
  if (!isAxiosError(error)) return true;
  const status = error.response?.status;
  if (!status || status === 401) return false;
  return status !== 400 || !setupText.test(extractErrorMessage(error));
}

function isRecent(time: number): boolean {
  return Date.now() - time < quietTime;
}

/** Shows a system notice, but the same one, or another one about the network, at most every five minutes. */
export async function showErrorNotification(title: string, body: string): Promise<void> {
  const notice = `${title}\n${body}`;
  if (isRecent(shownAt.get(notice) ?? 0)) return;
  const text = body.toLowerCase();
  if (networkWords.some((word) => text.includes(word))) {
    if (isRecent(networkShownAt)) return;
    networkShownAt = Date.now();
  }
  shownAt.set(notice, Date.now());

  channel ??= createNoticeChannel({ id: channelId, name: 'Ошибки' }).catch((error: Error) => {
    logFailure('[ErrorNotifier] Failed to create channel:', error);
  });
  await channel;
  await showNotice({ title, body, channelId }).catch((error: Error) => {
    logFailure('[ErrorNotifier] Failed to display notification:', error);
  });
}
