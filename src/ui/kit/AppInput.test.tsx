import { Portal, PortalProvider } from '@gorhom/portal';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { AppInput } from './AppInput';

const mockCommand = jest.fn();
jest.mock('react-native/Libraries/ReactNative/RendererProxy', () => ({
  ...jest.requireActual('react-native/Libraries/ReactNative/RendererProxy'),
  dispatchCommand: (_field: unknown, name: string, args: unknown[]) => mockCommand(name, ...args),
}));
jest.unmock('react-native/Libraries/Components/TextInput/TextInput');

/** A field in a bottom sheet, whose library moves the content with this portal. */
function FieldInSheet() {
  const [text, setText] = useState('');
  return (
    <Portal>
      <AppInput
        accessibilityLabel="Поле"
        value={text}
        onChangeText={(typed) => setText(typed.replace(/\d/g, ''))}
      />
    </Portal>
  );
}

test('Android is told to change the text of a field in a sheet only when it differs from what was typed', async () => {
  await render(
    <ThemeProvider>
      <PortalProvider>
        <FieldInSheet />
      </PortalProvider>
    </ThemeProvider>,
  );
  let eventCount = 0;
  const type = (text: string) =>
    fireEvent(screen.getByLabelText('Поле'), 'change', {
      nativeEvent: { text, eventCount: ++eventCount },
    });
  await type('Д');
  await type('Да');
  expect(mockCommand).not.toHaveBeenCalled();
  await type('Да1');
  expect(mockCommand.mock.calls).toEqual([['setTextAndSelection', 3, 'Да', -1, -1]]);
});

test('a text that is longer than its field allows isn’t cut', async () => {
  await render(<AppInput accessibilityLabel="Ответ" maxLength={5} value="Привет" />);
  expect(screen.getByLabelText('Ответ').props.maxLength).toBe(6);
});
