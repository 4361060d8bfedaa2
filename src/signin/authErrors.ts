import { isAxiosError } from 'axios';
import { extractErrorMessage, isForUsers } from '@/core/errors/errorTexts';

type Reason = { message?: unknown; msg?: unknown; loc?: unknown } | null;
type ErrorBody = { detail?: unknown; error?: { details?: Reason[] } | null };

/** The body of an error reply; empty if there is none. */
function getErrorBody(error: unknown): ErrorBody {
  const body = isAxiosError(error) ? error.response?.data : undefined;
  return body !== null && typeof body === 'object' ? body : {};
}

/** Validation errors (422) by the field's name in the request. */
export function getFieldErrors(error: unknown): Record<string, string> {
  const { detail } = getErrorBody(error);
  const errors: Record<string, string> = {};
  for (const reason of Array.isArray(detail) ? (detail as Reason[]) : []) {
    const field = Array.isArray(reason?.loc) ? reason.loc.at(-1) : undefined;
    const text = reason?.msg;
    if (typeof field === 'string') {
      errors[field] ??= isForUsers(text) ? text.trim() : 'Проверьте это поле';
    }
  }
  return errors;
}

// General texts that don't help somebody who is signing in: the caller's own text replaces them.
const unhelpfulTexts = [
  'Неизвестная ошибка',
  'Неверный API ключ — проверьте ключ в настройках',
  'Сервер не принял запрос',
];

/** Explains in one line why a login or a registration failed. */
export function authErrorText(error: unknown, fallback: string): string {
  const reasons = getErrorBody(error).error?.details;
  for (const reason of Array.isArray(reasons) ? reasons : []) {
    const text = reason?.message ?? reason?.msg;
    if (isForUsers(text)) return text.trim();
  }
  const text = extractErrorMessage(error);
  if (text.startsWith('На сервере этого нет')) return 'По этому адресу нет сервера RAZUDE';
  return !text || unhelpfulTexts.some((start) => text.startsWith(start)) ? fallback : text;
}
