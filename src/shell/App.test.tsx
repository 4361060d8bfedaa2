import { render, screen } from '@testing-library/react-native';
import { useAuth } from '@/core/session/useAuth';
import { App } from './App';

test('opens the sign-in while nobody is signed in', async () => {
  await useAuth.getState().hydrate();
  await render(<App />);
  expect(await screen.findByText('Войти')).toBeTruthy();
});
