import { render, screen } from '@testing-library/react-native';
import { App } from '@/app/App';
import { startUp } from '@/app/startUp';

test('opens the sign-in while nobody is signed in', async () => {
  startUp();
  await render(<App />);
  expect(await screen.findByText('Войти')).toBeTruthy();
});
