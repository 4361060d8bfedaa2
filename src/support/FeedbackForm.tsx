import { Image } from 'expo-image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { FeedbackCategory } from '@/support/submitFeedback';
import type { FeedbackFormState } from '@/support/useFeedbackForm';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

const categories: { key: FeedbackCategory; label: string }[] = [
  { key: 'bug', label: 'Баг' },
  { key: 'feature', label: 'Идея' },
  { key: 'question', label: 'Вопрос' },
];

export function FeedbackForm({ form }: { form: FeedbackFormState }) {
  const { colors } = useAppTheme();

  if (form.isSent) {
    return (
      <View style={styles.thanks}>
        <AppText variant="row" tone="ok" aria-live="polite" style={styles.thanksText}>
          Спасибо, сообщение ушло. Ответим на e-mail вашего аккаунта.
        </AppText>
        <AppLink title="Отправить ещё" onPress={form.writeMore} style={styles.more} />
      </View>
    );
  }

  return (
    <View style={styles.form}>
      <View style={styles.chips}>
        {categories.map(({ key, label }) => {
          const isSelected = form.category === key;
          return (
            <AppPress
              key={key}
              onPress={() => form.setCategory(key)}
              aria-selected={isSelected}
              style={[
                styles.chip,
                isSelected
                  ? { backgroundColor: colors.accent, borderColor: colors.accent }
                  : { backgroundColor: colors.g1, borderColor: colors.g3 },
              ]}
            >
              <AppText variant="chip" tone={isSelected ? 'onAccent' : 'text'}>
                {label}
              </AppText>
            </AppPress>
          );
        })}
      </View>

      <AppInput
        nested
        multiline
        numberOfLines={4}
        autoCapitalize="sentences"
        autoCorrect
        placeholder="Опишите проблему или идею..."
        // What is added on the way would be lost with the sent text.
        editable={!form.isSending}
        value={form.message}
        onChangeText={form.setMessage}
        style={styles.message}
      />
      {form.error && (
        <AppText tone="err" accessibilityRole="alert" style={settingsStyles.hint}>
          {form.error}
        </AppText>
      )}

      <View style={styles.attachments}>
        <AppPress onPress={form.attachScreenshot} disabled={form.isSending} style={styles.attach}>
          <AppIcon icon={Paperclip} tone="accent" />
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
              style={[styles.remove, { backgroundColor: colors.err }]}
            >
              <X size={12} strokeWidth={3} color="#FFFFFF" />
            </AppPress>
          </View>
        )}
      </View>

      <AppPress
        onPress={form.send}
        haptic="medium"
        disabled={!form.message.trim()}
        busy={form.isSending}
        style={[
          styles.send,
          { backgroundColor: colors.accent },
          (form.isSending || !form.message.trim()) && styles.off,
        ]}
        ownLook
      >
        {form.isSending && <ActivityIndicator size="small" color={colors.onAccent} />}
        <AppText variant="action" tone="onAccent">
          {form.isSending ? 'Отправка...' : 'Отправить'}
        </AppText>
      </AppPress>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.md },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  chip: {
    flexGrow: 1,
    paddingHorizontal: Spacing.md,
    minHeight: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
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
  send: {
    flexDirection: 'row',
    gap: Spacing.sm,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.lg,
  },
  off: { opacity: 0.6 },
  more: { alignSelf: 'center' },
  thanks: { alignItems: 'center', gap: Spacing.lg, paddingVertical: Spacing.xl },
  thanksText: { lineHeight: 22, textAlign: 'center' },
});
