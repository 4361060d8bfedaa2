import { extractErrorMessage } from '@/core/errors/errorTexts';
import { refusalBody } from './refusal';

// These say nothing to someone who is just signing in.
const meaningless = [
  'Неизвестная ошибка',
  'Неверный API ключ — проверьте ключ в настройках',
  'Сервер не принял запрос',
];

/** The one line that tells why a sign-in or a registration failed. */
export function authErrorText(error: unknown, fallback: string): string {
  const reasons = refusalBody(error).error?.details;
  for (const reason of Array.isArray(reasons) ? reasons : []) {
    const text = reason?.message ?? reason?.msg;
    if (typeof text === 'string' && text.trim()) return text.trim();
  }
  const text = extractErrorMessage(error);
  if (text.startsWith('На сервере этого нет')) return 'По этому адресу нет сервера RAZUDE';
  return !text || meaningless.some((start) => text.startsWith(start)) ? fallback : text;
}
