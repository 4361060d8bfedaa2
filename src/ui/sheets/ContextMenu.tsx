/*
 * Shows a popup menu above the page in a modal window of its own. `ContextMenu` decides how long
 * that window exists: it mounts as soon as `visible` is true and goes `FADE_OUT_MS` after it turns
 * false. `Popup` draws the items inside and corrects the requested position once its height has
 * been measured. Pressing an item runs only that item's `onPress`, so the owner has to reset
 * `visible` itself.
 */
import { Fragment, useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export type MenuItem = { label: string; onPress: () => void; destructive?: boolean };

/** The distances from the top and the right edge of the window. */
export type MenuPosition = { top: number; right: number };

type Props = {
  visible: boolean;
  items: MenuItem[];
  position: MenuPosition;
  /**
   * Called for a press beside the menu and when the window asks to close. The menu stays until the
   * owner sets `visible` to false.
   */
  onClose: () => void;
  /** Moves the menu up, and lets it scroll, where it would run past the window's edge. */
  constrainToViewport?: boolean;
};

/** So long the menu's window stays, and the keyboard doesn't open for a field below it. */
export const FADE_OUT_MS = 100;
const MIN_WIDTH = 160;

export function ContextMenu({ visible, ...popup }: Props) {
  const [isMounted, setIsMounted] = useState(visible);
  // Set during rendering, so that React renders again at once with the window in place; the check
  // on `isMounted` ends the repetition.
  if (visible && !isMounted) setIsMounted(true);

  // The modal stays mounted until the menu has faded out.
  useEffect(() => {
    if (visible) return;
    const timer = setTimeout(() => setIsMounted(false), FADE_OUT_MS);
    // Opening again within the 100 ms cancels the timer, and the same window stays.
    return () => clearTimeout(timer);
  }, [visible]);

  if (!isMounted) return null;
  return (
    <ModalWindow transparent animationType="none" onRequestClose={popup.onClose}>
      {visible && <Popup {...popup} />}
    </ModalWindow>
  );
}

function Popup({ items, position, onClose, constrainToViewport = true }: Omit<Props, 'visible'>) {
  const { colors } = useAppTheme();
  const window = useWindowDimensions();
  // 0 until the first layout, so a menu near the bottom edge gets its final place only after
  // `onLayout`.
  const [height, setHeight] = useState(0);
  const maxWidth = window.width - 2 * Spacing.lg;

  // The minimum width is capped as well, because in a layout it would win over `maxWidth` in a
  // narrow window. Without the constraint the position is taken as it is.
  const placement = constrainToViewport
    ? {
        top: menuTop(position.top, height, window.height),
        right: position.right,
        minWidth: Math.min(MIN_WIDTH, maxWidth),
        maxWidth,
      }
    : { ...position, minWidth: MIN_WIDTH };

  // The label is the key, so labels must differ within a menu.
  const list = items.map((item, index) => (
    <Fragment key={item.label}>
      {index > 0 && <View style={[styles.separator, { backgroundColor: colors.sep }]} />}
      <AppPress onPress={item.onPress} haptic="none" style={styles.item}>
        <AppText weight="medium" tone={item.destructive ? 'err' : 'text'}>
          {item.label}
        </AppText>
      </AppPress>
    </Fragment>
  ));

  return (
    <View style={StyleSheet.absoluteFill}>
      <Pressable
        onPress={onClose}
        accessibilityRole="button"
        accessibilityLabel="Закрыть меню"
        style={StyleSheet.absoluteFill}
      />
      <Animated.View
        entering={FadeIn.duration(150)}
        exiting={FadeOut.duration(FADE_OUT_MS)}
        onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
        style={[styles.popup, { backgroundColor: colors.g3 }, placement]}
      >
        {constrainToViewport ? (
          <ScrollView
            keyboardShouldPersistTaps="handled"
            bounces={false}
            style={{ maxHeight: Math.max(0, window.height - 2 * Spacing.lg - 2 * Spacing.xs) }}
          >
            {list}
          </ScrollView>
        ) : (
          list
        )}
      </Animated.View>
    </View>
  );
}

/**
 * The lower limit is applied last, so the top edge stays in view. With a spacing of 16, a window
 * of 800 and a menu of 200, a requested 700 becomes min(700, 584) = 584. At the greatest height,
 * 768 with padding, the result is 16.
 */
function menuTop(requested: number, height: number, windowHeight: number): number {
  return Math.max(Spacing.lg, Math.min(requested, windowHeight - height - Spacing.lg));
}

const styles = StyleSheet.create({
  popup: {
    position: 'absolute',
    borderRadius: Radius.card,
    paddingVertical: Spacing.xs,
    boxShadow: '0 4px 12px rgba(0,0,0,0.25)',
  },
  separator: { height: 1, marginHorizontal: Spacing.md },
  item: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
});
