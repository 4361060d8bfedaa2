import { createContext, type ReactNode, use, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { useKeyboardHeight } from '@/platform/screen/keyboardHeight';

/** What fits on the screen beside the bar in which somebody writes. */
type Room = 'all' | 'buttons' | 'nothing';

/** The least height that it takes, from the top of the window to the keyboard, with letters of the usual size. */
const LEAST = { all: 340, buttons: 180 };

const RoomContext = createContext<Room>('all');
const WritingContext = createContext((_isWriting: boolean) => {});

/** For what stands above the messages: with large letters on a small phone it would push the input off the screen. */
export const useRoomToWrite = () => use(RoomContext);
/** For the input, to tell when it gets and loses the focus. */
export const useTellWriting = () => use(WritingContext);

export function RoomToWrite({ children }: { children: ReactNode }) {
  const [isWriting, setIsWriting] = useState(false);
  const { height } = useWindowDimensions();
  const keyboard = useKeyboardHeight();
  const letters = useFontScale();
  const left = isWriting && keyboard !== undefined ? (height - keyboard) / letters : LEAST.all;
  const room = left >= LEAST.all ? 'all' : left >= LEAST.buttons ? 'buttons' : 'nothing';
  return (
    <WritingContext value={setIsWriting}>
      <RoomContext value={room}>{children}</RoomContext>
    </WritingContext>
  );
}

/** Hides what can wait until the keyboard is closed. It stays mounted, so that a search goes on. */
export function HiddenWhileCramped({ children }: { children: ReactNode }) {
  return <View style={useRoomToWrite() !== 'all' && styles.hidden}>{children}</View>;
}

const styles = StyleSheet.create({ hidden: { display: 'none' } });
