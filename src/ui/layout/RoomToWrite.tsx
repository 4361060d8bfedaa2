import { createContext, type ReactNode, use, useEffect, useId, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { useKeyboardHeight } from '@/platform/screen/keyboardHeight';

/** What fits on the screen beside the field in which somebody writes or searches. */
type Room = 'all' | 'buttons' | 'nothing';

/** The least height that it takes, from the top of the window to the keyboard, with letters of the usual size. */
const LEAST = { all: 340, buttons: 180 };
// A press that takes the focus from a field, perhaps to another one, must still find its button where it was.
const LEAVE_MS = 100;

const RoomContext = createContext<Room>('all');
const FieldContext = createContext({
  focused: undefined as string | undefined,
  change: (_next: (focused: string | undefined) => string | undefined) => {},
});

/** For what stands above the messages: with large letters on a small phone it would push the input off the screen. */
export const useRoomToWrite = () => use(RoomContext);

/** For a field that needs the room: its handlers, and whether it has it. */
export function useWritingField() {
  const id = useId();
  const { focused, change } = use(FieldContext);
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A field that is removed loses the focus without a word.
  useEffect(() => () => change((now) => (now === id ? undefined : now)), [change, id]);
  return {
    isWriting: focused === id,
    handlers: {
      onFocus() {
        clearTimeout(leaving.current);
        change(() => id);
      },
      onBlur() {
        leaving.current = setTimeout(change, LEAVE_MS, (now: string | undefined) =>
          now === id ? undefined : now,
        );
      },
    },
  };
}

export function RoomToWrite({ children }: { children: ReactNode }) {
  const [focused, change] = useState<string>();
  const { height } = useWindowDimensions();
  const keyboard = useKeyboardHeight();
  const letters = useFontScale();
  const left = focused && keyboard !== undefined ? (height - keyboard) / letters : LEAST.all;
  const room = left >= LEAST.all ? 'all' : left >= LEAST.buttons ? 'buttons' : 'nothing';
  return (
    <FieldContext value={{ focused, change }}>
      <RoomContext value={room}>{children}</RoomContext>
    </FieldContext>
  );
}

/** Hides what can wait until the keyboard is closed. */
export function HiddenWhileCramped({ children }: { children: ReactNode }) {
  return <View style={useRoomToWrite() !== 'all' && styles.hidden}>{children}</View>;
}

const styles = StyleSheet.create({ hidden: { display: 'none' } });
