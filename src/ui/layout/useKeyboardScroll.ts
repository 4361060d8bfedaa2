import { type ComponentRef, useEffect, useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import { KeyboardEvents } from 'react-native-keyboard-controller';

const scrollProps = { keyboardShouldPersistTaps: 'handled' } as const;

/** For a long form: with `keyboardPadding` below the content its last field can scroll above the keyboard. */
export function useKeyboardScroll() {
  const scrollRef = useRef<ComponentRef<typeof ScrollView>>(null);
  const [kbHeight, setKbHeight] = useState(0);

  useEffect(() => {
    const subscriptions = [
      KeyboardEvents.addListener('keyboardDidShow', (event) => setKbHeight(event.height)),
      KeyboardEvents.addListener('keyboardDidHide', () => setKbHeight(0)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, []);

  function scrollToEnd() {
    // Waits for the keyboard's animation.
    setTimeout(() => scrollRef.current?.scrollToEnd({ animated: true }), 150);
  }

  const keyboardPadding = kbHeight > 0 ? kbHeight + 120 : 0;
  return { scrollRef, kbHeight, scrollToEnd, scrollProps, keyboardPadding };
}
