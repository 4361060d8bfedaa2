/*
 * Renders the whole app after the auth store has hydrated and expects the sign-in's text.
 */
import { render, screen } from '@testing-library/react-native';
import { App } from '@/app/App';
import { useAuth } from '@/core/useAuth';

test('opens the sign-in while nobody is signed in', async () => {
  await useAuth.getState().hydrate();
  await render(<App />);
  expect(await screen.findByText('Войти')).toBeTruthy();
});
