/*
 * Checks with fake timers how long `ToastOverlay` keeps a toast: by the phone's accessibility
 * setting if it has a button, else by the lines and the length of its message.
 */
import { act, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';
import { toast } from '@/core/toast';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { ToastOverlay } from './ToastOverlay';

test('a toast with a button stays as long as the user has set on the phone, a long one until it is read', async () => {
  jest.useFakeTimers();
  jest.mocked(AccessibilityInfo.getRecommendedTimeoutMillis).mockResolvedValue(30_000);
  await render(
    <ThemeProvider>
      <ToastOverlay />
    </ThemeProvider>,
  );
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  await act(async () => toast.info('Текст заменён', { label: 'Вернуть', onPress: () => {} }));
  await wait(29_000);
  expect(screen.getByText('Вернуть')).toBeOnTheScreen();
  await wait(2_000);
  expect(screen.queryByText('Вернуть')).toBeNull();

  // A list of errors takes its time too.
  await act(async () => toast.error('Афиша: нет фото\nМаяк: нет фото'));
  // Two lines get 2 × 3000 ms, more than 40 ms for each of the 30 characters, so the toast goes
  // after 6 seconds.
  await wait(5_000);
  expect(screen.getByText(/Маяк/)).toBeOnTheScreen();
  await wait(2_000);
  expect(screen.queryByText(/Маяк/)).toBeNull();

  // 10 × 15 + 18 = 168 characters at 40 ms give 6720 ms: still there after 6 seconds, gone after
  // 8.
  await act(async () => toast.error(`${'Не отправлено. '.repeat(10)}Попробуйте ещё раз`));
  await wait(6_000);
  expect(screen.getByText(/Попробуйте/)).toBeOnTheScreen();
  await wait(2_000);
  expect(screen.queryByText(/Попробуйте/)).toBeNull();
});
