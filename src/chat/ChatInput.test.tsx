/*
 * Checks how the input tells letters that come late, together with the sent text, from a text that
 * is really meant, using a parent that holds the text in its state.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { ChatInput } from './ChatInput';

/**
 * Empties the field on sending, except for «Отказ», which stays like a refused message.
 */
function Chat() {
  const [text, setText] = useState('');
  return (
    <ChatInput
      text={text}
      placeholder="Сообщение"
      maxLength={100}
      onChange={setText}
      onSend={() => text !== 'Отказ' && setText('')}
    />
  );
}

test('a letter typed before Android has emptied the field doesn’t bring the sent text back; a refused one stays', async () => {
  await render(<Chat />, { wrapper: ThemeProvider });
  const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Сообщение'), text);
  await type('Привет');
  await fireEvent.press(screen.getByLabelText('Отправить'));
  // Soon after the send, the leading «Привет» is cut off: «К» is left, then «Ка».
  await type('ПриветК');
  await type('ПриветКа');
  expect(screen.getByDisplayValue('Ка')).toBeVisible();
  await fireEvent.press(screen.getByLabelText('Отправить'));
  // Exactly the sent text, so it counts as a new message and stays whole.
  await type('Ка');
  expect(screen.getByDisplayValue('Ка')).toBeVisible();
  await type('Отказ');
  await fireEvent.press(screen.getByLabelText('Отправить'));
  // The field still held «Отказ», so nothing is cut.
  await type('Отказ!');
  expect(screen.getByDisplayValue('Отказ!')).toBeVisible();
});
