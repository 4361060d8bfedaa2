/*
 * Covers the screen with a modal window holding a swipeable gallery on black, a close button and,
 * for two or more pictures, a counter. The outer component decides whether anything is mounted;
 * the inner one lives for a single opening and owns the current index. A swipe reports the new
 * index to that state, and both the counter and a gallery rebuilt after a rotation read it.
 * Closing is up to the caller: the button and the window get the same handler, which has to turn
 * `visible` off.
 */
import { Image, type ImageProps } from 'expo-image';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Gallery } from 'react-native-zoom-toolkit';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { SystemBars } from '@/platform/screen/SystemBars';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

type Props = {
  /**
   * The same address may occur twice, since the gallery's keys join the index and the `uri`.
   */
  images: { uri: string }[];
  /**
   * Zero-based, and read only when the viewer opens: a later change doesn't move an open gallery.
   */
  imageIndex: number;
  visible: boolean;
  onRequestClose: () => void;
  cachePolicy?: ImageProps['cachePolicy'];
};

/** Shows pictures in full screen: swipe between them, pinch to zoom. */
export function ImageViewer({ visible, images, onRequestClose, ...rest }: Props) {
  // Unmounting on hide drops the index, so the next opening starts from the `imageIndex` given
  // then. The length check also keeps an empty list from `Pages`, where the clamp would give -1.
  if (!visible || images.length === 0) return null;
  return (
    <ModalWindow transparent animationType="fade" onRequestClose={onRequestClose}>
      <Pages images={images} onRequestClose={onRequestClose} {...rest} />
    </ModalWindow>
  );
}

function Pages({
  images,
  imageIndex,
  onRequestClose,
  cachePolicy = 'memory-disk',
}: Omit<Props, 'visible'>) {
  const insets = useSafeAreaInsets();
  const { width, height } = useWindowDimensions();
  // Keeps the index in range: with three pictures, 7 becomes 2 and -1 becomes 0.
  const start = Math.min(Math.max(imageIndex, 0), images.length - 1);
  // Kept outside the gallery, so that its remount after a rotation opens on the same picture.
  const [current, setCurrent] = useState(start);

  return (
    // A modal is a separate window, so it needs its own gesture root.
    <GestureHandlerRootView style={styles.layer}>
      <SystemBars isDark />
      <Gallery
        // Remounts after a rotation, because pictures would keep the zoom and position of the old window.
        key={`${width}x${height}`}
        data={images}
        keyExtractor={(image, index) => `${index}:${image.uri}`}
        renderItem={(image, index) => (
          <Image
            source={image.uri}
            style={{ width, height }}
            contentFit="contain"
            cachePolicy={cachePolicy}
            transition={150}
            accessibilityRole="image"
            accessibilityLabel={`Изображение ${index + 1} из ${images.length}`}
          />
        )}
        initialIndex={current}
        onIndexChange={setCurrent}
        maxScale={5}
        tapOnEdgeToItem={false}
      />
      <AppPress
        onPress={onRequestClose}
        accessibilityLabel="Закрыть"
        hitSlop={Spacing.sm}
        style={[styles.close, { top: insets.top + Spacing.md, right: insets.right + Spacing.lg }]}
      >
        <X size={IconSize.md} strokeWidth={IconStroke} color="#FFFFFF" />
      </AppPress>
      {images.length > 1 && (
        <View pointerEvents="none" style={[styles.counter, { bottom: insets.bottom + Spacing.lg }]}>
          <AppText
            variant="action"
            style={styles.counterText}
          >{`${current + 1} / ${images.length}`}</AppText>
        </View>
      )}
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, backgroundColor: '#000000' },
  close: {
    position: 'absolute',
    width: 40,
    height: 40,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
    // Hides the browser's focus ring, which would appear as soon as the viewer opens.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  counter: {
    position: 'absolute',
    alignSelf: 'center',
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.full,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  counterText: { color: '#FFFFFF' },
});
