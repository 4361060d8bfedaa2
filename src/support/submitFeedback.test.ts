import { AxiosError, type AxiosResponse } from 'axios';
import { feedbackErrorText, screenshotFile } from '@/support/submitFeedback';

const refusal = (data: unknown) =>
  new AxiosError('Request failed', undefined, undefined, undefined, { data } as AxiosResponse);
const ownText = 'Не удалось отправить. Проверьте связь и попробуйте ещё раз';

test.each([
  [{ detail: 'Слишком часто' }, 'Слишком часто'],
  [{ error: { message: 'Снимок не принят' } }, 'Снимок не принят'],
  [{ detail: [{ msg: 'field required' }] }, ownText],
  [{ detail: ' ' }, ownText],
  [{ detail: 'Not Found' }, ownText],
  [undefined, ownText],
])('a refusal with %j reads "%s"', (body, text) => {
  expect(feedbackErrorText(refusal(body))).toBe(text);
});

test.each([
  ['file:///cache/a.b/wall.png', 'screenshot.png', 'image/png'],
  ['file:///cache/wall.jpeg', 'screenshot.jpeg', 'image/jpeg'],
  ['content://media.provider/42', 'screenshot.jpg', 'image/jpeg'],
])('%s is sent as %s', (uri, name, type) => {
  expect(screenshotFile(uri)).toEqual({ uri, name, type });
});
