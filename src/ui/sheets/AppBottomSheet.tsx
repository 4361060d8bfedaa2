import {
  type BottomSheetBackdropProps,
  BottomSheetModal,
  BottomSheetScrollView,
} from '@gorhom/bottom-sheet';
import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import { useReanimatedKeyboardAnimation } from 'react-native-keyboard-controller';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import type { LeaveQuestion } from '@/navigation/leaveQuestion';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { SheetBackdrop } from './SheetBackdrop';
import { SheetHandle } from './SheetHandle';

export type BottomSheetHandle = { present: () => void; dismiss: () => void };

export type BottomSheetProps = {
  ref?: Ref<BottomSheetHandle>;
  /** Heights to rest at, as percentages of the screen in rising order; left out, it is as high as its content. */
  snapPoints?: string[];
  children: ReactNode;
  /** A line above the content, for a title and small actions. */
  topBar?: ReactNode;
  /** False for content that fills the sheet and scrolls by itself. */
  scrollable?: boolean;
  enableDynamicSizing?: boolean;
  /** Off while a request of the sheet runs: nothing the user does closes it then. */
  dismissible?: boolean;
  /** Asked before the user closes the sheet, while something in it is unsaved; true when it has put its question. */
  leaveQuestion?: LeaveQuestion;
  /** In place of closing, for a sheet that steps back inside itself first. */
  onBackPress?: () => void;
  /** It begins to slide away. */
  onClosing?: () => void;
  onDismiss?: () => void;
};

/** So far a finger goes before Android takes a press for a swipe. */
const SWIPE_BEGINS = 8;

export function AppBottomSheet({
  ref,
  snapPoints,
  children,
  topBar,
  scrollable = true,
  enableDynamicSizing = true,
  dismissible = true,
  leaveQuestion,
  onBackPress,
  onClosing,
  onDismiss,
}: BottomSheetProps) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const screen = useSafeAreaFrame();
  const modal = useRef<BottomSheetModal>(null);
  const [isUp, setIsUp] = useState(false);
  const keyboard = useKeyboardRoom(insets.top);

  const isWanted = useRef(false);
  const dismiss = () => {
    isWanted.current = false;
    setIsUp(false);
    modal.current?.dismiss();
  };
  /** The library forgets what was taken back before it had drawn the sheet, so it is told again. */
  const isUnwanted = (index: number) => {
    if (index < 0 || isWanted.current) return false;
    modal.current?.dismiss();
    return true;
  };
  const close = () => {
    // Told here too: of a sheet that is still on its way up the library reports no turn.
    onClosing?.();
    dismiss();
  };
  const leave = () => {
    if (!leaveQuestion?.(close)) close();
  };
  useImperativeHandle(ref, () => ({
    present: () => {
      // From now on a press of back is meant for the sheet, though it is not drawn yet.
      isWanted.current = true;
      setIsUp(true);
      modal.current?.present();
    },
    dismiss,
  }));

  const goBack = useEffectEvent(() => {
    if (dismissible) (onBackPress ?? leave)();
    return true;
  });
  useEffect(() => {
    if (isUp) return onHardwareBack(() => goBack());
  }, [isUp]);

  // The library makes a new backdrop for every new component, so the component stays and asks here.
  const pressBackdrop = useRef(() => {});
  useEffect(() => {
    pressBackdrop.current = () => {
      if (dismissible) leave();
    };
  });
  const [backdrop] = useState(() => (props: BottomSheetBackdropProps) => (
    <SheetBackdrop {...props} press={pressBackdrop} />
  ));

  const padding = { paddingBottom: Spacing.xxl + insets.bottom };
  return (
    <BottomSheetModal
      ref={modal}
      snapPoints={snapPoints}
      stackBehavior="push"
      // Only scrolled content without a line above it tells its true height.
      enableDynamicSizing={enableDynamicSizing && scrollable && !topBar}
      // The longest content leaves the phone's clock free.
      maxDynamicContentSize={screen.height - insets.top}
      // A swipe can't be taken back once the question is put.
      enablePanDownToClose={dismissible && !leaveQuestion}
      enableHandlePanningGesture={dismissible}
      enableContentPanningGesture={scrollable}
      // On a phone the sheet would take swipes to the side too, and rows of chips in it could not scroll.
      activeOffsetY={[-SWIPE_BEGINS, SWIPE_BEGINS]}
      failOffsetX={[-SWIPE_BEGINS, SWIPE_BEGINS]}
      animatedPosition={keyboard.sheetTop}
      style={keyboard.lift}
      backdropComponent={backdrop}
      handleComponent={SheetHandle}
      backgroundStyle={{
        backgroundColor: colors.bg,
        borderTopLeftRadius: Radius.xl,
        borderTopRightRadius: Radius.xl,
      }}
      // Its own defaults make one English-speaking control of the whole sheet.
      accessible={false}
      accessibilityLabel={null}
      accessibilityRole={null}
      onAnimate={(_from, to) => {
        if (isUnwanted(to)) return;
        setIsUp(to >= 0);
        if (to < 0) onClosing?.();
      }}
      onChange={(index) => {
        if (!isUnwanted(index)) setIsUp(index >= 0);
      }}
      onDismiss={() => {
        setIsUp(false);
        onDismiss?.();
      }}
    >
      {topBar ? <View style={styles.topBar}>{topBar}</View> : null}
      <Animated.View style={[styles.fill, keyboard.shrink]}>
        {scrollable ? (
          <BottomSheetScrollView
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={false}
            contentContainerStyle={[styles.content, padding]}
          >
            {children}
          </BottomSheetScrollView>
        ) : (
          <View style={[styles.fill, styles.content, padding]}>{children}</View>
        )}
      </Animated.View>
    </BottomSheetModal>
  );
}

/**
 * The window keeps its size under the keyboard, so the sheet makes room itself: it moves up as far
 * as the screen allows, and what is still covered it takes off its content.
 */
function useKeyboardRoom(topInset: number) {
  const { height } = useReanimatedKeyboardAnimation();
  const sheetTop = useSharedValue(0);
  const lift = useAnimatedStyle(() => {
    const room = Math.max(0, sheetTop.get() - topInset);
    return { marginTop: -Math.min(-height.get(), room) };
  });
  const shrink = useAnimatedStyle(() => {
    const room = Math.max(0, sheetTop.get() - topInset);
    return { marginBottom: Math.max(0, -height.get() - room) };
  });
  return { sheetTop, lift, shrink };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  topBar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingTop: Spacing.xs,
    paddingBottom: Spacing.md,
  },
  content: { paddingHorizontal: Spacing.lg },
});
