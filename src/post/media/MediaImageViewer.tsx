import { Image } from 'expo-image';
import X from 'lucide-react-native/icons/x';
import { useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { SystemBars } from '@/platform/screen/SystemBars';
import { AppPress } from '@/ui/kit/AppPress';
import { IconSize, IconStroke, Radius } from '@/ui/tokens';
import {
  endTouch,
  moveTouch,
  newZoom,
  pictureBox,
  startTouch,
  touchArea,
  type Zoom,
} from './zoomRules';

const spring = { mass: 1, stiffness: 230, damping: 16 };

type Props = { url?: string; onClose: () => void };

/** One picture over everything else: two fingers zoom it, one moves it, two taps toggle the zoom. */
export function MediaImageViewer({ url, onClose }: Props) {
  if (!url) return null;
  return (
    <ModalWindow transparent animationType="fade" onRequestClose={onClose}>
      <View style={styles.backdrop}>
        <SystemBars isDark />
        <ZoomedPicture url={url} />
        <CloseButton onPress={onClose} />
      </View>
    </ModalWindow>
  );
}

function ZoomedPicture({ url }: { url: string }) {
  const window = useWindowDimensions();
  const zoom = useRef(newZoom());
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const transformed = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));

  function show(next: Zoom) {
    const { shown, springs } = next;
    if (shown !== zoom.current.shown) {
      scale.set(springs ? withSpring(shown.scale, spring) : shown.scale);
      x.set(springs ? withSpring(shown.x, spring) : shown.x);
      y.set(springs ? withSpring(shown.y, spring) : shown.y);
    }
    zoom.current = next;
  }

  const start = ({ nativeEvent }: GestureResponderEvent) =>
    show(startTouch(zoom.current, nativeEvent.touches));
  const end = ({ nativeEvent }: GestureResponderEvent) =>
    show(endTouch(zoom.current, nativeEvent.touches.length, window, Date.now()));

  return (
    <View
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderStart={start}
      onResponderMove={({ nativeEvent }) =>
        show(moveTouch(zoom.current, nativeEvent.touches, window))
      }
      onResponderEnd={end}
      onResponderTerminate={end}
      style={[styles.area, touchArea(window)]}
    >
      <Animated.View pointerEvents="none" style={[pictureBox(window), transformed]}>
        <Image
          source={url}
          contentFit="contain"
          transition={150}
          cachePolicy="memory-disk"
          accessibilityRole="image"
          accessibilityLabel="Фото"
          style={styles.picture}
        />
      </Animated.View>
    </View>
  );
}

function CloseButton({ onPress }: { onPress: () => void }) {
  const insets = useSafeAreaInsets();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel="Закрыть"
      style={[styles.close, { top: insets.top + 10 }]}
    >
      <X size={IconSize.md} strokeWidth={IconStroke} color="#FFFFFF" />
    </AppPress>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.92)',
  },
  area: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  picture: { flex: 1 },
  close: {
    position: 'absolute',
    right: 20,
    width: 40,
    height: 40,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.2)',
    // The browser would ring the button as soon as the viewer opens.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
