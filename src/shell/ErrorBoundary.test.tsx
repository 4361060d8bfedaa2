import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { ErrorBoundary } from './ErrorBoundary';

let broken = true;
function Screen() {
  if (broken) throw new Error('секрет');
  return <Text>Главная</Text>;
}

test('a screen that fails to draw can be opened again', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  await render(
    <ErrorBoundary>
      <Screen />
    </ErrorBoundary>,
  );
  expect(screen.queryByText(/секрет/)).toBeNull();
  broken = false;
  await fireEvent.press(screen.getByRole('button', { name: 'Перезагрузить' }));
  expect(screen.getByText('Главная')).toBeTruthy();
});
