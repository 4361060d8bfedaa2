import { type ComponentRef, type ReactNode, useRef, useState } from 'react';
import type { LayoutChangeEvent, StyleProp, View, ViewStyle } from 'react-native';
import { KeyboardAvoidingView } from 'react-native-keyboard-controller';
import { RoomToWrite } from '@/ui/layout/RoomToWrite';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';

type Props = {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  enabled?: boolean;
  /** For a screen that ends in a bar with its own padding for the display's edge: the keyboard covers that padding. */
  endsInBar?: boolean;
};

/** Keeps the focused field above the keyboard, also when the container doesn't begin at the top of the window. */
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
      if (next !== null) setOffset((current) => (Math.abs(next - current) > 1 ? next : current));
    });
  }

  return (
    <KeyboardAvoidingView
      // The library's types are for an older View of React Native.
      ref={container as never}
      behavior="padding"
      keyboardVerticalOffset={endsInBar ? offset - bottom : offset}
      enabled={enabled}
      onLayout={measure}
      style={style}
    >
      {endsInBar ? <RoomToWrite>{children}</RoomToWrite> : children}
    </KeyboardAvoidingView>
  );
}

/** The distance from the top of the window to the container's parent; null before the first layout. */
export function resolveKeyboardOffset(
  windowTop: number,
  layoutTop: number,
  height: number,
): number | null {
  if (![windowTop, layoutTop, height].every(Number.isFinite) || height <= 0) return null;
  return Math.max(0, Math.round(windowTop - layoutTop));
}
