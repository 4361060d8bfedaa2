/*
 * Checks that looks belong to the account in the token, not to the session: one account chooses, a
 * second still sees the defaults, and the first finds its choices again under a new session.
 */
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { NavAccentPicker } from '@/settings/appearance/NavAccentPicker';
import { NavbarStylePicker } from '@/settings/appearance/NavbarStylePicker';
import { ThemeProvider } from '@/ui/ThemeProvider';

// This in-memory store outlives each unmount, which the last step relies on.
jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

/**
 * Only the middle part of the token is filled. `open` strips the `=` padding, which real tokens
 * don't carry.
 */
const createToken = (sub: string) => `.${btoa(JSON.stringify({ tenant_id: 't', sub }))}.`;

async function open(sub: string, session: string) {
  await render(
    <ThemeProvider accessToken={createToken(sub).replaceAll('=', '')} cacheSessionId={session}>
      <NavAccentPicker />
      <NavbarStylePicker />
    </ThemeProvider>,
  );
  // The provider renders nothing until the appearance is loaded, so the pickers have to be
  // awaited.
  await screen.findByRole('radio', { name: 'Океан' });
}

/**
 * Labels come in render order: the accent first, then the navbar style.
 */
const chosen = () =>
  screen.getAllByRole('radio', { checked: true }).map((radio) => radio.props.accessibilityLabel);

test('each account keeps its own looks on this device', async () => {
  await open('anna', 'session-1');
  expect(chosen()).toEqual(['Авто', 'Линия']);
  await userEvent.press(screen.getByRole('radio', { name: 'Океан' }));
  await userEvent.press(screen.getByRole('radio', { name: 'Пилюля' }));
  expect(chosen()).toEqual(['Океан', 'Пилюля']);
  await act(() => screen.unmount());

  await open('boris', 'session-2');
  expect(chosen()).toEqual(['Авто', 'Линия']);
  await act(() => screen.unmount());

  await open('anna', 'session-3');
  expect(chosen()).toEqual(['Океан', 'Пилюля']);
});
