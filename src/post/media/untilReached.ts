import { type AxiosRequestConfig, isAxiosError, isCancel } from 'axios';
import { waitForRateLimit } from '@/core/api/rateLimit';
import { FOREIGN_REPLY, UNREADABLE_REPLY } from '@/core/api/validateReply';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { toast } from '@/core/toast';

const PAUSE_MS = 3000;
const GIVE_UP_MS = 120_000;

export type WaitingUpload = AxiosRequestConfig & {
  /** Called after each try that did not reach the service, to show that the upload waits. */
  onWait?: () => void;
};

/**
 * Repeats an upload while there is no connection or the service asks to wait. Only for files that may arrive twice.
 * `upload` passes the given config on. It gives up after two minutes in which each try broke off on its way, as with a
 * file that a proxy doesn't let through, or in which nobody could see that it waits.
 */
export async function untilReached<Reply>(
  upload: (config: AxiosRequestConfig) => Promise<Reply>,
  { onWait, ...options }: WaitingUpload = {},
): Promise<Reply> {
  const session = captureAccountSession();
  let isTold = false;
  let failedAt: number | undefined;
  for (;;) {
    let isCounted = !onWait;
    const config: AxiosRequestConfig = {
      ...options,
      onUploadProgress(event) {
        isCounted ||= event.loaded > 0;
        options.onUploadProgress?.(event);
      },
    };
    try {
      return await upload(config);
    } catch (error) {
      if (!isOutOfReach(error)) throw error;
      if (!isTold) toast.info(`${getReason(error)}. Загрузка продолжится сама`);
      isTold = true;
      failedAt = isCounted ? (failedAt ?? Date.now()) : undefined;
      if (failedAt !== undefined && Date.now() - failedAt >= GIVE_UP_MS) throw error;
      onWait?.();
    }
    await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    await waitForRateLimit(options.signal);
    assertAccountSession(session);
  }
}

const isBusy = (error: unknown) => isAxiosError(error) && error.response?.status === 429;

const isOutOfReach = (error: unknown) =>
  isBusy(error) ||
  (isAxiosError(error) &&
    !isCancel(error) &&
    // The access had run out, and its renewal was lost.
    (error.config?._isNotRenewed ||
      (!error.response &&
        // Somebody has answered, and would do so again.
        ![FOREIGN_REPLY, UNREADABLE_REPLY].includes(error.code ?? ''))));

const getReason = (error: unknown) => (isBusy(error) ? 'Сервер занят' : 'Нет связи с сервером');
