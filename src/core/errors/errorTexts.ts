import { type AxiosError, type AxiosResponse, isAxiosError } from 'axios';
import { isWebPage } from '../api/outcome';
import { rateLimitMessage, rateLimitRemainingSeconds, retryAfterSeconds } from '../api/rateLimit';
import { FOREIGN_REPLY, UNREADABLE_REPLY } from '../api/validateReply';
import { logError } from './localLog';

export const REQUEST_TIMEOUT_TEXT =
  'ВКонтакте или сервер сейчас не отвечает. Попробуйте через минуту';
export const NO_CONNECTION_TEXT = 'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз';
export const VK_NETWORK_ERROR_TEXT = 'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз';
export const FOREIGN_REPLY_TEXT =
  'Вместо сервера ответила чужая страница. Если это сеть с входом через браузер, войдите в неё и попробуйте ещё раз';
const UNREADABLE_REPLY_TEXT =
  'Приложение не разобрало ответ сервера. Попробуйте ещё раз, а если повторится, обновите приложение';
const REFUSED_TEXT = 'Сервер не принял запрос. Проверьте, всё ли заполнено верно';
const NOT_RENEWED_TEXT = 'Сервер занят и не подтвердил ваш вход. Попробуйте ещё раз через минуту';
const FAULT_TEXT = 'Что-то пошло не так. Попробуйте ещё раз';
const UNKNOWN_TEXT = 'Неизвестная ошибка';

/** What was written for users is in Russian; the rest is for programmers. */
const isForUsers = (text: unknown): text is string =>
  typeof text === 'string' && /[а-яё]/i.test(text);

type Fields = Record<string, unknown>;

function fields(value: unknown): Fields {
  return value !== null && typeof value === 'object' ? (value as Fields) : {};
}

/** The text that the service itself sent for the user, if it sent one. */
function bodyText(body: unknown): string | undefined {
  const { detail, error, message } = fields(body);
  const errorMessage = fields(error).message;
  const code = detail ? fields(detail).code : (fields(errorMessage).code ?? errorMessage);
  if (code === 'revision_conflict') {
    return 'Запись изменена другим участником. Загрузите свежую версию.';
  }
  const reasons = Array.isArray(detail) ? detail.map((item) => fields(item).msg) : [];
  const texts = [
    detail,
    reasons.filter(isForUsers).join('; '),
    ...[fields(detail).detail, fields(detail).title, errorMessage, message],
  ];
  return texts.map(humanizeVkError).find(isForUsers);
}

function statusText(status: number): string {
  if (status === 401 || status === 403) return 'Неверный API ключ — проверьте ключ в настройках';
  if (status === 413) return 'Слишком большой файл: сервер его не принял';
  if (status === 404) return 'На сервере этого нет: возможно, уже удалено';
  if (status >= 502 && status <= 504) return 'Сервер временно недоступен. Попробуйте через минуту';
  if (status >= 500) return 'Ошибка сервера. Попробуйте ещё раз через минуту';
  return REFUSED_TEXT;
}

function connectionText({ code, message, request }: AxiosError): string {
  if (code === FOREIGN_REPLY) return FOREIGN_REPLY_TEXT;
  if (code === UNREADABLE_REPLY) return UNREADABLE_REPLY_TEXT;
  if (code === 'ECONNABORTED' || code === 'ETIMEDOUT') return REQUEST_TIMEOUT_TEXT;
  if (/^timeout of \d+ms exceeded$/i.test(message)) return REQUEST_TIMEOUT_TEXT;
  // A phone calls it a broken connection, and tells the cause where the reply would stand.
  if (request?.responseText === 'timeout') return REQUEST_TIMEOUT_TEXT;
  return NO_CONNECTION_TEXT;
}

/** The one text that tells the user about a failure. */
export function extractErrorMessage(error: unknown): string {
  if (!isAxiosError(error)) return ownText(error);
  const { response, config } = error;
  if (!response) return connectionText(error);
  if (response.status === 429) {
    const left = rateLimitRemainingSeconds();
    return rateLimitMessage(left || retryAfterSeconds(header(response, 'retry-after')));
  }
  if (config?._isNotRenewed) return NOT_RENEWED_TEXT;
  if (response.status < 500 && isWebPage(response)) return FOREIGN_REPLY_TEXT;
  return bodyText(response.data) || statusText(response.status);
}

type VkRefusal = Error & { code: number };

/** VK explains itself to programmers; its common refusals by code, as its user understands them. */
const VK_REFUSALS: Record<number, string> = {
  5: 'ВКонтакте не принял ключ. Обновите вход в VK или ключ сообщества в настройках',
  6: 'ВКонтакте не успевает отвечать. Попробуйте через минуту',
  7: 'ВКонтакте не разрешил: для этого не хватает прав в сообществе',
  9: 'ВКонтакте просит не повторять одно и то же так часто. Попробуйте позже',
  10: 'У ВКонтакте что-то сломалось. Попробуйте ещё раз через минуту',
  15: 'ВКонтакте не разрешил: для этого не хватает прав в сообществе',
  29: 'ВКонтакте больше не принимает такие запросы сегодня. Попробуйте позже',
};

const vkRefusalText = ({ code, message }: VkRefusal) =>
  VK_REFUSALS[code] ?? `ВКонтакте не разрешил: ${message}`;

function ownText(error: unknown): string {
  if (!(error instanceof Error)) return UNKNOWN_TEXT;
  // A reply that fits no shape. The shape lists all that is wrong, in Russian too, but for programmers.
  const isUnreadable = error.name === 'ZodError' && error.message.startsWith('[');
  if (isForUsers(error.message) && !isUnreadable) return error.message;
  if (error.name === 'VkApiError') return vkRefusalText(error as VkRefusal);
  logError('Told as a fault', error);
  return isUnreadable ? UNREADABLE_REPLY_TEXT : FAULT_TEXT;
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
export function humanizeVkError<T>(text: T): T | string {
  const isRaw =
    typeof text === 'string' && vkConnectionMarkers.some((marker) => text.includes(marker));
  return isRaw ? VK_NETWORK_ERROR_TEXT : text;
}
