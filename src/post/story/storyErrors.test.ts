import { Alert } from 'react-native';
import { showStoryResultError } from './storyErrors';

test.each([
  ['HTTPSConnectionPool(host=api.vk.com): Read timed out', 'Неизвестно, вышла ли история', false],
  ['Нет прав', 'История не вышла', true],
])('after "%s" the user is told: %s', (error, title, isRepeatOffered) => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  showStoryResultError({ error, hint: 'Повторите' });
  const [told, message] = alert.mock.lastCall ?? [];
  expect([told, message?.includes('Повторите')]).toEqual([title, isRepeatOffered]);
  expect(message).not.toContain('timed out');
});
