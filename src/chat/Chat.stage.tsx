/*
 * Puts the chat's list, bubbles and input together on a stage, with made-up messages and no
 * server. `Chat` holds the field's text and the messages in its own state, so what is sent goes
 * straight from the input to the head of the list.
 */
import { useState } from 'react';
import { StageRoot } from '@/testing/StageRoot';
import { AppText } from '@/ui/kit/AppText';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ChatBubble } from './ChatBubble';
import { ChatInput } from './ChatInput';
import { ChatList } from './ChatList';

const LINES = ['Здравствуйте!', 'Когда выйдет пост?', 'Сегодня в шесть вечера, как договаривались'];

/**
 * The newest first, as `ChatList` expects: index 0 has id 200, index 199 has id 1.
 */
const messages = Array.from({ length: 200 }, (_, index) => ({
  id: 200 - index,
  text: `${200 - index}. ${LINES[index % LINES.length]}`,
  isOwn: index % 3 === 0,
}));

/**
 * `data` must be defined, or the list would show its spinner; the rows themselves come from
 * `items`.
 */
const loaded = { data: messages, error: null, isRefetchError: false, refetch: async () => {} };

export function App() {
  return (
    <StageRoot>
      <Chat />
    </StageRoot>
  );
}

function Chat() {
  const [text, setText] = useState('');
  const [sent, setSent] = useState(messages);
  return (
    <KeyboardScreen endsInBar>
      <ChatList
        query={loaded}
        items={sent}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => (
          <ChatBubble isOwn={item.isOwn} author={item.isOwn ? 'Вы' : 'Анна Белова'}>
            <AppText>{item.text}</AppText>
          </ChatBubble>
        )}
        empty={{ title: 'Сообщений пока нет' }}
      />
      <ChatInput
        text={text}
        problem="Не отправлено. Нет связи с сервером"
        placeholder="Сообщение..."
        maxLength={4096}
        onChange={setText}
        onSend={() => {
          // Ids run from 1 without gaps, so the first sent message gets 201, a key no other row
          // has.
          setSent((all) => [{ id: all.length + 1, text, isOwn: true }, ...all]);
          setText('');
        }}
      />
    </KeyboardScreen>
  );
}
