import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSupportStore } from '@/navigation/supportStore';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { FeedbackForm } from '@/support/FeedbackForm';
import { SupportChannels } from '@/support/SupportChannels';
import { useFeedbackForm } from '@/support/useFeedbackForm';
import { askToDiscard } from '@/ui/form/useLeaveGuard';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** The support sheet, mounted once at the root and opened by `openSupport`. */
export function SupportSheet() {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const isOpen = useSupportStore((state) => state.isOpen);
  const closeSheet = useSupportStore((state) => state.close);
  const [isComposing, setIsComposing] = useState(false);
  const form = useFeedbackForm(isOpen && isComposing);

  const leaveForm = (then = () => {}) => {
    const leave = () => {
      setIsComposing(false);
      form.leave();
      then();
    };
    // Without the form open, a draft from an earlier run isn't visible: it stays.
    if (!isComposing) then();
    // A message that is being sent no longer needs the form.
    else if (form.hasContent && !form.isSending) {
      askToDiscard(leave, { message: 'Сообщение в поддержку будет потеряно. Выйти?' });
    } else {
      leave();
    }
  };
  const close = () => leaveForm(closeSheet);
  /** The message begun stays as a draft. */
  const setAside = () => {
    setIsComposing(false);
    closeSheet();
  };

  if (!isOpen) return null;
  return (
    <ModalWindow
      transparent
      animationType="fade"
      onRequestClose={close}
      onNavigation={form.hasContent ? setAside : close}
    >
      <KeyboardScreen endsInBar style={styles.layer}>
        <AppPress
          // A stray touch beside the sheet must not delete a typed message.
          onPress={isComposing && form.hasContent ? undefined : close}
          haptic="none"
          ownLook
          accessibilityLabel="Закрыть"
          style={styles.backdrop}
        />
        <Animated.View
          entering={SlideInDown.duration(250)}
          style={[
            styles.sheet,
            { backgroundColor: colors.bg, paddingBottom: Spacing.xxl + insets.bottom },
            { marginLeft: insets.left, marginRight: insets.right },
          ]}
        >
          <View style={styles.header}>
            {isComposing && (
              <IconButton
                icon={ChevronLeft}
                label="Назад"
                tone="accent"
                onPress={() => leaveForm()}
                style={styles.back}
              />
            )}
            <AppText variant="heading" accessibilityRole="header" style={styles.title}>
              {isComposing ? 'Написать в поддержку' : 'Поддержка'}
            </AppText>
            <IconButton icon={X} label="Закрыть" onPress={close} style={styles.close} />
          </View>
          <ScrollView keyboardShouldPersistTaps="handled" style={styles.body}>
            {isComposing ? (
              <FeedbackForm form={form} />
            ) : (
              <SupportChannels onWrite={() => setIsComposing(true)} />
            )}
          </ScrollView>
        </Animated.View>
      </KeyboardScreen>
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.4)' },
  backdrop: { flex: 1 },
  sheet: {
    maxHeight: '85%',
    paddingTop: Spacing.lg,
    paddingHorizontal: Spacing.lg,
    borderTopLeftRadius: Radius.xl,
    borderTopRightRadius: Radius.xl,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 40,
    marginBottom: Spacing.md,
  },
  back: { marginLeft: -Spacing.sm },
  close: { marginRight: -Spacing.sm },
  title: { flex: 1 },
  body: { flexGrow: 0 },
});
