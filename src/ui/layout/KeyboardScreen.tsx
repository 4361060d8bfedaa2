import { type ComponentRef, type ReactNode, useRef, useState } from 'react';
import type { LayoutChangeEvent, StyleProp, View, ViewStyle } from 'react-native';
import { KeyboardAvoidingView } from 'react-native-keyboard-controller';
import { resolveKeyboardOffset } from '@/ui/layout/resolveKeyboardOffset';

type Props = { children: ReactNode; style?: StyleProp<ViewStyle>; enabled?: boolean };

/** Keeps the focused field above the keyboard, wherever on the screen the container begins. */
export function KeyboardScreen({ children, style = { flex: 1 }, enabled = true }: Props) {
  const container = useRef<ComponentRef<typeof View>>(null);
  const [offset, setOffset] = useState(0);

  function measure(event: LayoutChangeEvent) {
    const layoutTop = event.nativeEvent.layout.y;
    container.current?.measureInWindow((_x, windowTop, _width, height) => {
      const next = resolveKeyboardOffset(windowTop, layoutTop, height);
      if (next !== null) setOffset((kept) => (Math.abs(next - kept) > 1 ? next : kept));
    });
  }

  return (
    <KeyboardAvoidingView
      // Its types still mean React Native's former View.
      ref={container as never}
      behavior="padding"
      keyboardVerticalOffset={offset}
      enabled={enabled}
      onLayout={measure}
      style={style}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
