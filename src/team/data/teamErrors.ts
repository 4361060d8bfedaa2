import { isAxiosError } from 'axios';
import { UNREADABLE_REPLY } from '@/core/api/validateReply';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { getServiceMessage } from '@/core/errors/errorTexts';

const DENYING_CODES = ['access_revoked', 'scope_unavailable', 'feature_disabled'];

export function teamHttpStatus(error: unknown): number | undefined {
  return isAxiosError(error) ? error.response?.status : undefined;
}

/** The error code from the header `x-team-error`. */
export function teamErrorCode(error: unknown): string | undefined {
  if (!isAxiosError(error)) return undefined;
  const code = Object.entries(error.response?.headers ?? {}).find(
    ([name]) => name.toLowerCase() === 'x-team-error',
  )?.[1];
  return typeof code === 'string' ? code : undefined;
}

/** True if the account has lost the team or its access to it. */
export function isTeamContextDenied(error: unknown): boolean {
  return DENYING_CODES.includes(teamErrorCode(error) ?? '');
}

/** A 403 or 404 without an error code: the access may be gone, or just one record. */
export function isDeniedWithoutCode(error: unknown): boolean {
  const status = teamHttpStatus(error);
  return teamErrorCode(error) === undefined && (status === 403 || status === 404);
}

export function teamError(error: unknown): string {
  if (isAxiosError(error)) {
    if (error.code === UNREADABLE_REPLY) {
      return 'Приложение не поняло ответ сервера. Обновите приложение и попробуйте ещё раз.';
    }
    // Every write of a team can be repeated safely.
    if (isOutcomeUnknown(error)) {
      return 'Ответ сервера не дошёл. Попробуйте ещё раз: это ничему не повредит.';
    }
    const reason = getServiceMessage(error.response?.data);
    if (reason) return reason;
    const status = teamHttpStatus(error);
    if (status === 403 || status === 404) {
      return 'Ваш доступ к команде изменился. Обновите список команд.';
    }
    if (status === 429) return 'Слишком много запросов. Подождите немного и повторите.';
  } else if (error instanceof Error) {
    return error.message;
  }
  return 'Не получилось. Проверьте интернет и попробуйте ещё раз.';
}
