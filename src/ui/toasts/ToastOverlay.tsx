import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import type { Toast, ToastAction } from '@/core/toast';
import { mentionsSupport, openSupport } from '@/navigation/supportStore';
import { hapticError, hapticSuccess } from '@/platform/haptics';
import { useKeyboardHeight } from '@/platform/screen/keyboardHeight';
import { getTimeToAct } from '@/platform/timeToAct';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useIsNarrow } from '@/ui/layout/useIsNarrow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { dismiss, displayToasts } from '@/ui/toasts/toastQueue';
import { Radius, Spacing } from '@/ui/tokens';

const icons = { success: '✓', error: '✕', info: 'ℹ' };

function toastAction({ action, message }: Toast): ToastAction | undefined {
  if (action) return action;
  return mentionsSupport(message) ? { label: 'Поддержка', onPress: openSupport } : undefined;
}

/** A long message ends with the next step: it stays until that is read. So does a list, such as the errors of a parser. */
const getReadingTime = ({ message }: Toast) =>
  Math.max(3000 * message.split('\n').length, 40 * message.length);

async function toastDuration(toast: Toast): Promise<number> {
  const reading = getReadingTime(toast);
  if (!toastAction(toast)) return toast.durationMs ?? reading;
  return getTimeToAct(toast.durationMs ?? Math.max(6000, reading));
}

export function ToastOverlay() {
  const insets = useSafeAreaInsets();
  // The browser has no status bar; there the tabs can be pressed under a toast.
  const top = (insets.top || 24) + Spacing.sm;
  const [toast, setToast] = useState<Toast | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** The toast that still gets its time. */
  const timed = useRef<Toast>(undefined);
  const height = useRef(0);
  const offset = useSharedValue(-120);
  const scale = useSharedValue(0.9);
  const sliding = useAnimatedStyle(() => ({
    transform: [{ translateY: offset.get() }, { scale: scale.get() }],
  }));

  const hide = useEffectEvent((shown: Toast) => {
    clearTimeout(timer.current);
    timed.current = undefined;
    const slide = { duration: 250, easing: Easing.inOut(Easing.ease) };
    // Keeps a newer toast that was shown during the animation.
    const clear = () => setToast((current) => (current === shown ? null : current));
    scale.set(withTiming(0.9, slide));
    offset.set(
      withTiming(-Math.max(120, top + height.current), slide, (finished) => {
        if (finished) scheduleOnRN(clear);
      }),
    );
  });

  const show = useEffectEvent((next: Toast) => {
    clearTimeout(timer.current);
    timed.current = next;
    setToast(next);
    if (next.type === 'success') hapticSuccess();
    if (next.type === 'error') hapticError();
    offset.set(-120);
    scale.set(0.9);
    offset.set(withSpring(0, { stiffness: 200, damping: 15, mass: 1 }));
    scale.set(withSpring(1, { stiffness: 200, damping: 12, mass: 1 }));
    void toastDuration(next).then((ms) => {
      if (timed.current !== next) return;
      timed.current = undefined;
      timer.current = setTimeout(() => hide(next), ms);
    });
  });

  useEffect(() => {
    const stop = displayToasts({ show: (next) => show(next), hide: (gone) => hide(gone) });
    return () => {
      stop();
      clearTimeout(timer.current);
      timed.current = undefined;
    };
  }, []);

  return (
    // Stays mounted, because screen readers tell only what changes within a region that they know.
    <View accessibilityLiveRegion="polite" collapsable={false} style={[styles.place, { top }]}>
      {toast && (
        <Animated.View
          onLayout={({ nativeEvent }) => {
            height.current = nativeEvent.layout.height;
          }}
          style={sliding}
        >
          <ToastCard
            toast={toast}
            top={top}
            bottom={insets.bottom}
            hide={() => dismiss(toast.message)}
          />
        </Animated.View>
      )}
    </View>
  );
}

type CardProps = {
  toast: Toast;
  /** What it leaves free above and below. */
  top: number;
  bottom: number;
  hide: () => void;
};

function ToastCard({ toast, top, bottom, hide }: CardProps) {
  const { fills } = useAppTheme();
  const { height } = useWindowDimensions();
  const covered = useKeyboardHeight() || bottom;
  const room = { maxHeight: height - top - covered - 3 * Spacing.sm };
  // Beside the button a long text would become a column, and a long word would break.
  const isStacked = useIsNarrow(290) || toast.message.length > 120;
  const action = toastAction(toast);
  const fill = { success: fills.ok, error: fills.err, info: fills.accent }[toast.type];
  return (
    <AppPress
      onPress={hide}
      haptic="none"
      // Touches beside the toast are meant for what is below it.
      hitSlop={0}
      ownLook
      accessibilityRole={undefined}
      style={[styles.toast, { backgroundColor: fill }]}
    >
      <AppText
        variant="row"
        weight="semibold"
        style={styles.icon}
        importantForAccessibility="no"
        aria-hidden
      >
        {icons[toast.type]}
      </AppText>
      <View style={[styles.body, !isStacked && styles.inRow, room]}>
        <ScrollView
          // A tap on the text closes the toast, not the keyboard.
          keyboardShouldPersistTaps="always"
          style={[isStacked ? styles.above : styles.beside, room]}
        >
          <AppText variant="action" style={styles.text}>
            {toast.message}
          </AppText>
        </ScrollView>
        {action && (
          <AppPress
            onPress={() => {
              hide();
              action.onPress();
            }}
            hitSlop={8}
            accessibilityLabel={action.label}
            style={[styles.action, isStacked && styles.below]}
          >
            <AppText variant="note" weight="semibold" style={styles.actionLabel}>
              {action.label}
            </AppText>
          </AppPress>
        )}
      </View>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: Spacing.lg, right: Spacing.lg, zIndex: 9999, elevation: 10 },
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    // With one line it covers only the tab bar, with three no row of the list below the header.
    minHeight: 40,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.md,
    // Sets the toast apart from a button of the same colour below it.
    boxShadow: '0 6px 20px rgba(0,0,0,0.35)',
  },
  icon: { color: '#FFFFFF' },
  body: { flex: 1, gap: Spacing.sm },
  inRow: { flexDirection: 'row', alignItems: 'center' },
  beside: { flex: 1 },
  above: { flexGrow: 0 },
  text: { color: '#FFFFFF', textAlign: 'left' },
  action: {
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.6)',
    borderRadius: Radius.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: 6,
  },
  below: { alignSelf: 'flex-end' },
  actionLabel: { color: '#FFFFFF' },
});
