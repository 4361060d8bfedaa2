/*
 * Checks that BotConstructorField reports being left when the keyboard hides, but only after its
 * text was edited. The field is rendered in an editing context whose edit does nothing, so the
 * test observes just the calls of onFieldLeft.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import type { BotConfigV2 } from '@/records/bot/bot';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { demoBot } from '../../../../../service/demo/bots';
import { BotEditingProvider } from '../botEditing';
import { BotConstructorField } from './BotConstructorField';

/**
 * Emits the event that the field's Keyboard listener waits for, inside act so that the state it
 * resets has settled before the assertions.
 */
const closeKeyboard = () => act(() => DeviceEventEmitter.emit('keyboardDidHide'));

test('an edit is finished when the keyboard closes, which on a phone doesn’t blur the field', async () => {
  const onFieldLeft = jest.fn();
  const editing = { config: demoBot() as BotConfigV2, edit: () => {}, issues: [], onFocused() {} };
  await render(
    <ThemeProvider>
      <BotEditingProvider value={{ ...editing, onFieldLeft }}>
        <BotConstructorField path="scenarios.ad.label" label="Подпись" />
      </BotEditingProvider>
    </ThemeProvider>,
  );
  await closeKeyboard();
  expect(onFieldLeft).not.toHaveBeenCalled();
  await fireEvent.changeText(screen.getByLabelText('Подпись'), 'Реклама у нас');
  await closeKeyboard();
  expect(onFieldLeft).toHaveBeenCalledTimes(1);
});
