import {
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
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
import { useOpenWindow } from '@/platform/dialogs/openWindows';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useSheetLayer } from './BottomSheetHost';
import { SheetBackdrop } from './SheetBackdrop';
import { SheetHandle } from './SheetHandle';

export type BottomSheetHandle = { present: () => void; dismiss: () => void };

export type BottomSheetProps = {
  ref?: Ref<BottomSheetHandle>;
  /** Heights in percent of the screen, in rising order. By default the sheet is as high as its content. */
  snapPoints?: string[];
  children: ReactNode;
  /** Fixed above the content, for a title and small buttons. */
  topBar?: ReactNode;
  /** False for content that fills the sheet and scrolls by itself. */
  scrollable?: boolean;
  enableDynamicSizing?: boolean;
  /** False while a request is running: then the user can't close the sheet. */
  dismissible?: boolean;
  /** Asks before the user closes a sheet with unsaved input. */
  leaveQuestion?: LeaveQuestion;
  /** Replaces closing by the back button, for a sheet with several steps. */
  onBackPress?: () => void;
  /** Called when the closing animation begins. */
  onClosing?: () => void;
  onDismiss?: () => void;
};

/** The distance in dp after which Android treats a touch as a swipe. */
const SWIPE_BEGINS = 8;
/** The second touch of a double tap comes within this time, and must not close the sheet that the first one opens. */
const DOUBLE_TAP_MS = 300;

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
  const [isUp, setState] = useState(false);
  const keyboard = useKeyboardRoom(insets.top);

  // A touch while the sheet slides away would change what was just saved or discarded. The library doesn't render the
  // content again meanwhile, hence an animated style.
  const takesTouches = useSharedValue(true);
  const touches = useAnimatedStyle(() => ({ pointerEvents: takesTouches.get() ? 'auto' : 'none' }));
  const setIsUp = (up: boolean) => {
    setState(up);
    takesTouches.set(up);
  };

  const { Layer, takeReader } = useSheetLayer(isUp);

  const isWanted = useRef(false);
  const wantedAt = useRef(0);
  /** Once it begins to open. Dismissed before, it would leave an invisible backdrop over the whole screen. */
  const isPresented = useRef(false);
  const dismiss = () => {
    isWanted.current = false;
    setIsUp(false);
    // The library never opens a sheet again that was dismissed while it was closed.
    if (isPresented.current) modal.current?.dismiss();
  };
  /** Makes up for a `dismiss` that came before the sheet began to open. */
  const isUnwanted = (index: number) => {
    if (index < 0 || isWanted.current) return false;
    modal.current?.dismiss();
    return true;
  };
  const close = () => {
    // Called here too, because the library's `onAnimate` doesn't fire for a sheet that is still opening.
    onClosing?.();
    dismiss();
  };
  const leave = () => {
    if (!leaveQuestion?.(close)) close();
  };
  useImperativeHandle(ref, () => ({
    present: () => {
      // From now on the back button closes the sheet, even before it is visible.
      isWanted.current = true;
      wantedAt.current = Date.now();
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
  useOpenWindow(isUp, () => {
    if (dismissible && !leaveQuestion) close();
  });

  // A ref, because the library would remount the backdrop if its component changed.
  const pressBackdrop = useRef(() => {});
  useEffect(() => {
    pressBackdrop.current = () => {
      if (dismissible && Date.now() - wantedAt.current > DOUBLE_TAP_MS) leave();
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
      // The library measures the height correctly only for scrolled content without a top bar.
      enableDynamicSizing={enableDynamicSizing && scrollable && !topBar}
      // Never covers the status bar.
      maxDynamicContentSize={screen.height - insets.top}
      // No closing by a swipe that would have to ask first, because it can't be undone.
      enablePanDownToClose={dismissible && !leaveQuestion}
      enableHandlePanningGesture={dismissible}
      enableContentPanningGesture={scrollable}
      // Only vertical swipes move the sheet, so that rows of chips in it can scroll horizontally.
      activeOffsetY={[-SWIPE_BEGINS, SWIPE_BEGINS]}
      failOffsetX={[-SWIPE_BEGINS, SWIPE_BEGINS]}
      animatedPosition={keyboard.sheetTop}
      style={[keyboard.lift, { marginLeft: insets.left, marginRight: insets.right }]}
      containerComponent={Layer}
      backdropComponent={backdrop}
      handleComponent={SheetHandle}
      backgroundComponent={SheetBackground}
      backgroundStyle={{
        backgroundColor: colors.bg,
        borderTopLeftRadius: Radius.xl,
        borderTopRightRadius: Radius.xl,
      }}
      // By default screen readers would treat the whole sheet as one control, with English texts.
      accessible={false}
      accessibilityLabel={null}
      accessibilityRole={null}
      onAnimate={(_from, to) => {
        // Also if `onDismiss` of the last time came after `present`.
        if (to >= 0) isPresented.current = true;
        if (isUnwanted(to)) return;
        setIsUp(to >= 0);
        if (to < 0) onClosing?.();
      }}
      onChange={(index) => {
        if (isUnwanted(index)) return;
        setIsUp(index >= 0);
        if (index >= 0) takeReader();
      }}
      onDismiss={() => {
        isPresented.current = false;
        setIsUp(false);
        onDismiss?.();
      }}
    >
      {topBar ? <View style={styles.topBar}>{topBar}</View> : null}
      <Animated.View style={[styles.fill, keyboard.shrink, touches]}>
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

/** The library's own one is a slider called "Bottom Sheet" for screen readers. */
const SheetBackground = ({ style }: BottomSheetBackgroundProps) => (
  <View pointerEvents="none" style={style} />
);

/**
 * Keeps the sheet above the keyboard, which doesn't resize the window: moves the sheet up as far as the screen allows,
 * and shrinks its content by the rest.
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
