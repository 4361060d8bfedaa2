import { AxiosError, AxiosHeaders, type InternalAxiosRequestConfig } from 'axios';
import { TeamStateSchema } from '@/records/team';
import { extractErrorMessage } from './errorTexts';
import { garageConflict } from './revisionConflict';

const config = {
  baseURL: 'https://own.example:8443/api/v1',
  headers: new AxiosHeaders(),
} as InternalAxiosRequestConfig;

function refused(status: number, data?: unknown, headers: Record<string, string> = {}) {
  const response = { status, data, headers: new AxiosHeaders(headers), statusText: '', config };
  return new AxiosError('Request failed', undefined, config, undefined, response);
}

test.each(
  [
    [
      refused(429, { detail: 'Стоп' }, { 'Retry-After': '7' }),
      'Слишком много действий подряд, подождите 7 с',
    ],
    [refused(403), 'Неверный API ключ — проверьте ключ в настройках'],
    [refused(403, { detail: 'Только для владельца' }), 'Только для владельца'],
    [
      refused(403, { detail: 'Only for owners' }),
      'Сервер не принял запрос. Проверьте, всё ли заполнено верно',
    ],
    [refused(400, { detail: [{ msg: 'Раз', loc: [] }, { msg: 'Два' }] }), 'Раз; Два'],
    [refused(403, { detail: [] }), 'Неверный API ключ — проверьте ключ в настройках'],
    [
      refused(409, { detail: { code: 'revision_conflict', title: 'Conflict' } }),
      'Запись изменена другим участником. Загрузите свежую версию.',
    ],
    [
      refused(409, { detail: { code: 'busy', title: 'Занято', detail: 'Идёт публикация' } }),
      'Идёт публикация',
    ],
    [refused(409, { detail: { code: 'busy', title: 'Занято' } }), 'Занято'],
    [refused(400, { error: { message: 'Нет прав' } }), 'Нет прав'],
    [refused(404), 'На сервере этого нет: возможно, уже удалено'],
    [refused(404, { detail: 'Not Found' }), 'На сервере этого нет: возможно, уже удалено'],
    [
      refused(403, '<html>'),
      'Сеть не пускает к серверу Razude. Если это Wi-Fi с входом через браузер, сначала войдите',
    ],
    [refused(413, '<html>'), 'Слишком большой файл: сервер его не принял'],
    [refused(503, '<html>'), 'Сервер временно недоступен. Попробуйте через минуту'],
    [refused(500), 'Ошибка сервера. Попробуйте ещё раз через минуту'],
    [
      refused(400, { detail: 'HTTPSConnectionPool: Read timed out' }),
      'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз',
    ],
    [new Error('Не вышло: Max retries'), 'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз'],
    [
      refused(422, { detail: [{ msg: 'String should have at most 16384 characters' }] }),
      'Сервер не принял запрос. Проверьте, всё ли заполнено верно',
    ],
    [
      new AxiosError('timeout of 30000ms exceeded', 'ECONNABORTED'),
      'ВКонтакте или сервер сейчас не отвечает. Попробуйте через минуту',
    ],
    [
      new AxiosError('Network Error', 'ERR_NETWORK', undefined, { responseText: 'timeout' }),
      'ВКонтакте или сервер сейчас не отвечает. Попробуйте через минуту',
    ],
    [
      new AxiosError('Network Error'),
      'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз',
    ],
    [new Error('Своя'), 'Своя'],
    [new TypeError('undefined is not iterable'), 'Что-то пошло не так. Попробуйте ещё раз'],
    [
      TeamStateSchema.safeParse({}).error,
      'Приложение не поняло ответ сервера. Попробуйте ещё раз или обновите приложение',
    ],
    [
      Object.assign(new Error('Access denied: wall is disabled'), { name: 'VkApiError', code: 15 }),
      'Стена сообщества выключена. Включите её во ВКонтакте, в управлении сообществом',
    ],
    [
      Object.assign(new Error('HTTPSConnectionPool(host=api.vk.com): Max retries exceeded'), {
        name: 'VkApiError',
        code: 15,
      }),
      'Нет связи с VK (сетевая ошибка). Попробуйте ещё раз',
    ],
    [
      refused(400, { detail: '[222] Hyperlinks are forbidden' }),
      'ВКонтакте не разрешает здесь ссылки: уберите их из текста',
    ],
    ['текст', 'Неизвестная ошибка'],
  ].map(([error, text]) => ({ error, text })),
)('"$text"', ({ error, text }) => {
  expect(extractErrorMessage(error)).toBe(text);
});

test('a conflict of revisions is told from other refusals', () => {
  const conflict = { 'X-Team-Error': 'version_conflict', 'X-Edit-Rev': '7' };
  expect(garageConflict(refused(409, { detail: ' ' }, conflict))).toEqual({
    title: 'Запись только что изменили',
    rev: 7,
  });
  expect(
    garageConflict(refused(409, null, { ...conflict, 'X-Edit-Rev': '0' }))?.rev,
  ).toBeUndefined();
  expect(garageConflict(refused(409, { detail: 'Занято' }))).toBeUndefined();
});
