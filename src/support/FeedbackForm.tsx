import { Image } from 'expo-image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { FeedbackCategory } from '@/support/submitFeedback';
import type { FeedbackFormState } from '@/support/useFeedbackForm';
import { SubmitButton } from '@/ui/form/SubmitButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

const categories: { value: FeedbackCategory; label: string }[] = [
  { value: 'bug', label: 'Баг' },
  { value: 'feature', label: 'Идея' },
  { value: 'question', label: 'Вопрос' },
];

export function FeedbackForm({ form }: { form: FeedbackFormState }) {
  const { fills, ink } = useAppTheme();

  if (form.isSent) {
    return (
      <View style={styles.thanks}>
        <AppText variant="row" tone="ok" aria-live="polite" centred style={styles.thanksText}>
          Спасибо, сообщение ушло. Ответим на e-mail вашего аккаунта.
        </AppText>
        <AppLink title="Отправить ещё" onPress={form.writeMore} style={styles.more} />
      </View>
    );
  }

  return (
    <View style={styles.form}>
      <ChipChoice options={categories} chosen={form.category} onChoose={form.setCategory} />
      <AppInput
        nested
        multiline
        numberOfLines={4}
        autoCapitalize="sentences"
        autoCorrect
        placeholder="Опишите проблему или идею..."
        // Text added while sending would be deleted together with the sent message.
        editable={!form.isSending}
        value={form.message}
        onChangeText={form.setMessage}
        style={styles.message}
      />
      {form.error && (
        <AppText variant="note" tone="err" accessibilityRole="alert">
          {form.error}
        </AppText>
      )}

      <View style={styles.attachments}>
        <AppPress
          onPress={form.attachScreenshot}
          disabled={form.isSending}
          busy={form.isPicking}
          style={styles.attach}
        >
          {form.isPicking ? (
            <ActivityIndicator color={ink.accent} />
          ) : (
            <AppIcon icon={Paperclip} tone="accent" />
          )}
          <AppText weight="medium" tone="accent">
            Прикрепить
          </AppText>
        </AppPress>
        {form.screenshotUri && (
          <View>
            <Image
              source={form.screenshotUri}
              style={styles.thumbnail}
              accessibilityLabel="Прикреплённый скриншот"
            />
            <AppPress
              onPress={form.removeScreenshot}
              disabled={form.isSending}
              hitSlop={10}
              accessibilityLabel="Убрать скриншот"
              style={[styles.remove, { backgroundColor: fills.err }]}
            >
              <X size={12} strokeWidth={3} color="#FFFFFF" />
            </AppPress>
          </View>
        )}
      </View>

      <SubmitButton
        title="Отправить"
        busyTitle="Отправка..."
        onPress={form.send}
        isBusy={form.isSending}
        disabled={!form.message.trim() || form.isPicking}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.md },
  message: { minHeight: 112 },
  attachments: { flexDirection: 'row', alignItems: 'center', gap: Spacing.lg, minHeight: 60 },
  attach: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 44 },
  thumbnail: { width: 60, height: 60, borderRadius: Radius.sm },
  remove: {
    position: 'absolute',
    top: -8,
    right: -8,
    width: 20,
    height: 20,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  more: { alignSelf: 'center' },
  thanks: { alignItems: 'center', gap: Spacing.lg, paddingVertical: Spacing.xl },
  thanksText: { lineHeight: 22 },
});
