import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Pen from 'lucide-react-native/icons/pen';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Linking, ScrollView, StyleSheet, View } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSupportStore } from '@/navigation/supportStore';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { FeedbackForm } from '@/support/FeedbackForm';
import { useFeedbackForm } from '@/support/useFeedbackForm';
import { askToDiscard } from '@/ui/form/useLeaveGuard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import {
  SUPPORT_EMAIL,
  SUPPORT_TG,
  SUPPORT_TG_APP_URL,
  SUPPORT_TG_WEB_URL,
  supportMailtoUrl,
} from './supportContacts';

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

function SupportChannels({ onWrite }: { onWrite: () => void }) {
  return (
    <>
      <AppRow
        nested
        left={<AppIcon icon={Pen} />}
        title="Написать в приложении"
        subtitle="Ответим на e-mail вашего аккаунта, обычно в течение дня"
        onPress={onWrite}
      />
      {SUPPORT_EMAIL !== '' && (
        <AppRow
          nested
          left={<AppIcon icon={Mail} />}
          title="E-mail"
          subtitle={SUPPORT_EMAIL}
          accessibilityLabel={`E-mail: ${SUPPORT_EMAIL}`}
          onPress={openMail}
        />
      )}
      {SUPPORT_TG !== '' && (
        <AppRow
          nested
          left={<AppIcon icon={MessageCircle} />}
          title="Telegram"
          subtitle={`${SUPPORT_TG}, если у вас работает Telegram`}
          accessibilityLabel={`Telegram: ${SUPPORT_TG}`}
          onPress={openTelegram}
        />
      )}
    </>
  );
}

const openMail = () => Linking.openURL(supportMailtoUrl('Вопрос по Razude')).catch(() => {});

const openTelegram = () =>
  Linking.openURL(SUPPORT_TG_APP_URL)
    .catch(() => Linking.openURL(SUPPORT_TG_WEB_URL))
    .catch(() => {});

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
