import { type GenericAbortSignal, isAxiosError, isCancel } from 'axios';
import { waitForRateLimit } from '@/core/api/rateLimit';
import { FOREIGN_REPLY, UNREADABLE_REPLY } from '@/core/api/validateReply';
import { toast } from '@/core/toast';

const PAUSE_MS = 3000;
const GIVE_UP_MS = 120_000;

/**
 * Repeats an upload while there is no connection or the service asks to wait, up to two minutes. Only for files that
 * may arrive twice. `onWait` is called after each try that did not reach the service.
 */
export async function untilReached<Reply>(
  upload: () => Promise<Reply>,
  { signal, onWait }: { signal?: GenericAbortSignal; onWait?: () => void } = {},
): Promise<Reply> {
  let failedAt: number | undefined;
  for (;;) {
    try {
      return await upload();
    } catch (error) {
      if (!isOutOfReach(error)) throw error;
      if (failedAt === undefined) toast.info(`${getReason(error)}. Загрузка продолжится сама`);
      failedAt ??= Date.now();
      if (Date.now() - failedAt >= GIVE_UP_MS) throw error;
      onWait?.();
    }
    await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    await waitForRateLimit(signal);
  }
}

const isBusy = (error: unknown) => isAxiosError(error) && error.response?.status === 429;

const isOutOfReach = (error: unknown) =>
  isBusy(error) ||
  (isAxiosError(error) &&
    !isCancel(error) &&
    !error.response &&
    // Somebody has answered, and would do so again.
    ![FOREIGN_REPLY, UNREADABLE_REPLY].includes(error.code ?? ''));

const getReason = (error: unknown) => (isBusy(error) ? 'Сервер занят' : 'Нет связи с сервером');
