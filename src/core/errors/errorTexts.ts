import { type AxiosError, type AxiosResponse, isAxiosError } from 'axios';
import { mayHaveReachedVk } from '../api/mayHaveReachedVk';
import { rateLimitMessage, rateLimitRemainingSeconds, retryAfterSeconds } from '../api/rateLimit';
import { FOREIGN_REPLY, UNREADABLE_REPLY } from '../api/validateReply';
import { isWebPage } from '../api/writeOutcome';
import { logError } from './localLog';
import { describeVkRefusal, translateVkRefusal } from './vkRefusals';

export const REQUEST_TIMEOUT_TEXT =
  'ВКонтакте или сервер сейчас не отвечает. Попробуйте через минуту';
export const NO_CONNECTION_TEXT = 'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз';
export const VK_NETWORK_ERROR_TEXT = 'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз';
export const FOREIGN_REPLY_TEXT =
  'Сеть не пускает к серверу Razude. Если это Wi-Fi с входом через браузер, сначала войдите';
const UNREADABLE_REPLY_TEXT =
  'Приложение не поняло ответ сервера. Попробуйте ещё раз или обновите приложение';
const REFUSED_TEXT = 'Сервер не принял запрос. Проверьте, всё ли заполнено верно';
const NOT_RENEWED_TEXT = 'Сервер занят и не подтвердил ваш вход. Попробуйте ещё раз через минуту';
const FAULT_TEXT = 'Что-то пошло не так. Попробуйте ещё раз';
const UNKNOWN_TEXT = 'Неизвестная ошибка';

/** The service's texts for users are in Russian; English ones are meant for programmers. */
export const isForUsers = (text: unknown): text is string =>
  typeof text === 'string' && /[а-яё]/i.test(text);

type PlainObject = Record<string, unknown>;

export function toObject(value: unknown): PlainObject {
  return value !== null && typeof value === 'object' ? (value as PlainObject) : {};
}

/** Everything by which a reply may tell why it refuses. */
function listReasons(body: unknown): unknown[] {
  const { detail, error, message } = toObject(body);
  const problems = Array.isArray(detail) ? detail.map((item) => toObject(item).msg) : [];
  return [
    detail,
    problems.filter(isForUsers).join('; '),
    ...[toObject(detail).detail, toObject(detail).title, toObject(error).message, message],
  ];
}

/** The service's own message for the user, if the reply holds one. */
export function getServiceMessage(body: unknown): string | undefined {
  const { detail, error } = toObject(body);
  const { message } = toObject(error);
  const code = detail ? toObject(detail).code : (toObject(message).code ?? message);
  if (code === 'revision_conflict') {
    return 'Запись изменена другим участником. Загрузите свежую версию.';
  }
  return listReasons(body).map(humanizeVkError).find(isForUsers);
}

function getStatusText({ status, data }: AxiosResponse): string {
  // A key is refused without a word; a reason in English is of something else.
  const hasReason = listReasons(data).some((reason) => typeof reason === 'string' && reason);
  if (status === 401 || (status === 403 && !hasReason)) {
    return 'Неверный API ключ — проверьте ключ в настройках';
  }
  if (status === 413) return 'Слишком большой файл: сервер его не принял';
  if (status === 404) return 'На сервере этого нет: возможно, уже удалено';
  if (status >= 502 && status <= 504) return 'Сервер временно недоступен. Попробуйте через минуту';
  if (status >= 500) return 'Ошибка сервера. Попробуйте ещё раз через минуту';
  return REFUSED_TEXT;
}

function getConnectionText({ code, message, request }: AxiosError): string {
  if (code === FOREIGN_REPLY) return FOREIGN_REPLY_TEXT;
  if (code === UNREADABLE_REPLY) return UNREADABLE_REPLY_TEXT;
  if (code === 'ECONNABORTED' || code === 'ETIMEDOUT') return REQUEST_TIMEOUT_TEXT;
  if (/^timeout of \d+ms exceeded$/i.test(message)) return REQUEST_TIMEOUT_TEXT;
  // React Native reports a timeout as a network error, with "timeout" in place of the reply.
  if (request?.responseText === 'timeout') return REQUEST_TIMEOUT_TEXT;
  return NO_CONNECTION_TEXT;
}

/** The message that tells the user why something failed. */
export function extractErrorMessage(error: unknown): string {
  if (!isAxiosError(error)) return getLocalErrorText(error);
  const { response, config } = error;
  if (!response) return getConnectionText(error);
  if (response.status === 429) {
    const left = rateLimitRemainingSeconds();
    return rateLimitMessage(left || retryAfterSeconds(readHeader(response, 'retry-after')));
  }
  if (config?._isNotRenewed) return NOT_RENEWED_TEXT;
  // A proxy tells with a page of its own that a file is too large for it.
  const isForeign = response.status < 500 && response.status !== 413 && isWebPage(response);
  if (isForeign) return FOREIGN_REPLY_TEXT;
  return getServiceMessage(response.data) || getStatusText(response);
}

function getLocalErrorText(error: unknown): string {
  if (!(error instanceof Error)) return UNKNOWN_TEXT;
  // A zod error lists every invalid field as JSON, which can hold Russian values too.
  const isUnreadable = error.name === 'ZodError' && error.message.startsWith('[');
  const text = isVkConnectionError(error.message) ? VK_NETWORK_ERROR_TEXT : error.message;
  if (isForUsers(text) && !isUnreadable) return text;
  if (error.name === 'VkApiError') {
    logError('Refused by VK', error);
    return describeVkRefusal(error as Error & { code: number });
  }
  logError('Shown as an unknown fault', error);
  return isUnreadable ? UNREADABLE_REPLY_TEXT : FAULT_TEXT;
}

export function readHeader(response: AxiosResponse, name: string): unknown {
  const headers = response.headers as PlainObject & { get?: (name: string) => unknown };
  if (typeof headers?.get === 'function') return headers.get(name);
  return Object.entries(headers ?? {}).find(([key]) => key.toLowerCase() === name)?.[1];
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

const isVkConnectionError = (text: string) =>
  vkConnectionMarkers.some((marker) => text.includes(marker));

export const MAYBE_PUBLISHED_TEXT =
  'ВКонтакте не ответил вовремя, и пост мог выйти. Проверьте стену сообщества, прежде чем публиковать ещё раз';

/** Why a publication has failed, such as a post's `fail_reason`, for the user. */
export const humanizePublishError = <T>(reason: T): T | string =>
  mayHaveReachedVk(reason) ? MAYBE_PUBLISHED_TEXT : humanizeVkError(reason);

/** Replaces raw texts in the service's replies, of a lost connection to VK or of its refusal, by readable ones. */
export function humanizeVkError<T>(text: T): T | string {
  if (typeof text !== 'string') return text;
  if (isVkConnectionError(text)) return VK_NETWORK_ERROR_TEXT;
  return translateVkRefusal(text) ?? text;
}
