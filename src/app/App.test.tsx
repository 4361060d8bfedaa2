import { render, screen } from '@testing-library/react-native';
import { App } from '@/app/App';

test('draws', async () => {
  await render(<App />);
  expect(screen.getByText('Razude')).toBeTruthy();
});
