import { type ComponentRef, type ReactNode, useRef, useState } from 'react';
import type { LayoutChangeEvent, StyleProp, View, ViewStyle } from 'react-native';
import { KeyboardAvoidingView } from 'react-native-keyboard-controller';
import { resolveKeyboardOffset } from '@/ui/layout/resolveKeyboardOffset';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';

type Props = {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  enabled?: boolean;
  /** What stands last keeps clear of the display's edge by itself: the keyboard may cover that much of it. */
  endsInBar?: boolean;
};

/** Keeps the focused field above the keyboard, wherever on the screen the container begins. */
export function KeyboardScreen({
  children,
  style = { flex: 1 },
  enabled = true,
  endsInBar = false,
}: Props) {
  const { bottom } = useScreenInsets();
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
      keyboardVerticalOffset={endsInBar ? offset - bottom : offset}
      enabled={enabled}
      onLayout={measure}
      style={style}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
