/*
 * Checks which sentence `errorText` picks for a failed move. Each row of the table gives the end
 * of the test's name, an error as axios would throw it, and the exact text expected.
 */
import { AxiosError, AxiosHeaders } from 'axios';
import { errorText } from './moveTexts';

const config = { method: 'post', headers: new AxiosHeaders() };

/**
 * An error with a reply from the service. The rows for a timeout and a lost connection build
 * theirs without a response, as no reply came.
 */
function failure(status: number, data: unknown) {
  const response = { status, data, statusText: '', headers: {}, config };
  return new AxiosError('', undefined, config, undefined, response);
}

/**
 * Expected both for a 504 whose body carries no code and for a timeout on the client: in both
 * cases the move may have gone through.
 */
const SLOW = 'Перенос занял больше обычного. Проверьте Гараж — если запись там, всё в порядке';

test.each([
  ['its own text', failure(502, { code: 'vk_error', detail: 'ВК не отвечает' }), 'ВК не отвечает'],
  ['the text for its code', failure(409, { code: 'in_progress' }), 'Перенос уже идёт'],
  [
    'its own text with advice',
    failure(422, { code: 'unsupported', detail: 'В посте есть опрос' }),
    'В посте есть опрос. Уберите это в ВК или сделайте пост в Razude',
  ],
  ['that it may have worked', failure(504, '<html>'), SLOW],
  ['that it may have worked', new AxiosError('timeout', 'ECONNABORTED', config), SLOW],
  [
    'that there is no connection',
    new AxiosError('Network Error', 'ERR_NETWORK', config),
    'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз',
  ],
])('a failed move tells %s', (_, error, text) => {
  expect(errorText(error)).toBe(text);
});
