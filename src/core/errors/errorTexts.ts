import { type AxiosResponse, isAxiosError } from 'axios';
import { FOREIGN_REPLY, UNREADABLE_REPLY } from '../service/arrivals';
import {
  rateLimitMessage,
  rateLimitRemainingSeconds,
  retryAfterSeconds,
} from '../service/rateLimit';
import { cachedBaseUrl } from '../service/serviceAddress';

export const REQUEST_TIMEOUT_TEXT =
  'ВКонтакте или сервер сейчас не отвечает. Попробуйте через минуту';
export const NO_CONNECTION_TEXT = 'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз';
export const VK_NETWORK_ERROR_TEXT = 'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз';
export const FOREIGN_REPLY_TEXT =
  'Вместо сервера ответила чужая страница. Если это сеть с входом через браузер, войдите в неё и попробуйте ещё раз';
const UNREADABLE_REPLY_TEXT =
  'Приложение не разобрало ответ сервера. Попробуйте ещё раз, а если повторится, обновите приложение';
const UNKNOWN_TEXT = 'Неизвестная ошибка';

type Fields = Record<string, unknown>;

function fields(value: unknown): Fields {
  return value !== null && typeof value === 'object' ? (value as Fields) : {};
}

/** The text that the service itself sent, if it sent one. */
function bodyText(body: unknown): string | undefined {
  const { detail, error, message } = fields(body);
  if (detail && typeof detail === 'string') return detail;
  if (Array.isArray(detail)) return detail.map((item) => fields(item).msg ?? '').join('; ');
  const errorMessage = fields(error).message;
  const code = detail ? fields(detail).code : (fields(errorMessage).code ?? errorMessage);
  if (code === 'revision_conflict') {
    return 'Запись изменена другим участником. Загрузите свежую версию.';
  }
  const texts = [fields(detail).detail, fields(detail).title, errorMessage, message];
  return texts.find((text): text is string => typeof text === 'string' && text !== '');
}

function host(base: string | undefined): string {
  try {
    return new URL(base || cachedBaseUrl() || '').host || 'сервер';
  } catch {
    return 'сервер';
  }
}

function statusText(status: number, base: string | undefined): string | undefined {
  if (status === 401 || status === 403) return 'Неверный API ключ — проверьте ключ в настройках';
  if (status === 404) return `Эндпоинт не найден на ${host(base)} — проверьте версию сервера`;
  if (status >= 502 && status <= 504) return 'Сервер временно недоступен. Попробуйте через минуту';
  if (status >= 500) return `Ошибка сервера ${host(base)} (${status})`;
  return undefined;
}

function connectionText(code: string | undefined, message: string): string | undefined {
  if (code === FOREIGN_REPLY) return FOREIGN_REPLY_TEXT;
  if (code === UNREADABLE_REPLY) return UNREADABLE_REPLY_TEXT;
  if (code === 'ECONNABORTED' || code === 'ETIMEDOUT') return REQUEST_TIMEOUT_TEXT;
  if (/^timeout of \d+ms exceeded$/i.test(message)) return REQUEST_TIMEOUT_TEXT;
  if (code === 'ERR_NETWORK' || code === 'ECONNREFUSED' || code === 'ENOTFOUND') {
    return NO_CONNECTION_TEXT;
  }
  return /^[Nn]etwork [Ee]rror$/.test(message) ? NO_CONNECTION_TEXT : undefined;
}

/** The one text that tells the user about a failure. */
export function extractErrorMessage(error: unknown): string {
  if (!isAxiosError(error)) return error instanceof Error ? error.message : UNKNOWN_TEXT;
  const { response, config, code, message } = error;
  if (response?.status === 429) {
    const left = rateLimitRemainingSeconds();
    return rateLimitMessage(left || retryAfterSeconds(header(response, 'retry-after')));
  }
  return (
    bodyText(response?.data) ||
    statusText(response?.status ?? 0, config?.baseURL) ||
    connectionText(code, message) ||
    message ||
    UNKNOWN_TEXT
  );
}

function header(response: AxiosResponse, name: string): unknown {
  const headers = response.headers as Fields & { get?: (name: string) => unknown };
  if (typeof headers?.get === 'function') return headers.get(name);
  return Object.entries(headers ?? {}).find(([key]) => key.toLowerCase() === name)?.[1];
}

/** The service's refusal of a write made against an outdated revision: a choice, not an error. */
export function garageConflict(error: unknown): { title: string; rev?: number } | undefined {
  const response = fields(error).response as AxiosResponse | undefined;
  if (response?.status !== 409) return undefined;
  if (header(response, 'x-team-error') !== 'version_conflict') return undefined;
  const { detail } = fields(response.data);
  const title = typeof detail === 'string' && detail.trim() ? detail : 'Запись только что изменили';
  const rev = Number(header(response, 'x-edit-rev') ?? Number.NaN);
  return Number.isInteger(rev) && rev >= 1 ? { title, rev } : { title };
}

const vkConnectionMarkers = [
  'HTTPSConnectionPool',
  'HTTPConnectionPool',
  'Max retries',
  'NewConnectionError',
  'Connection aborted',
  'Connection refused',
  'Connection reset',
  'Read timed out',
  'ReadTimeout',
  'ConnectTimeout',
];

/** Puts one plain sentence in place of the service's raw report of a lost connection to VK. */
export function humanizeVkError<T extends string | null | undefined>(text: T): T | string {
  const raw = text && vkConnectionMarkers.some((marker) => text.includes(marker));
  return raw ? VK_NETWORK_ERROR_TEXT : text;
}
