import { Image } from 'expo-image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import X from 'lucide-react-native/icons/x';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { FeedbackCategory } from '@/support/submitFeedback';
import type { FeedbackFormState } from '@/support/useFeedbackForm';
import { AppInput } from '@/ui/kit/AppInput';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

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
        <Text aria-live="polite" style={[styles.thanksText, { color: colors.ok }]}>
          Спасибо, сообщение ушло. Ответим на e-mail вашего аккаунта.
        </Text>
        <Pressable onPress={form.writeMore} hitSlop={8} accessibilityRole="button">
          <Text style={[styles.more, { color: colors.accent }]}>Отправить ещё</Text>
        </Pressable>
      </View>
    );
  }

  const isSendOff = form.isSending || !form.message.trim();
  return (
    <View style={styles.form}>
      <View style={styles.chips}>
        {categories.map(({ key, label }) => {
          const isSelected = form.category === key;
          return (
            <Pressable
              key={key}
              onPress={() => form.setCategory(key)}
              accessibilityRole="button"
              aria-selected={isSelected}
              style={[
                styles.chip,
                isSelected
                  ? { backgroundColor: colors.accent, borderColor: colors.accent }
                  : { backgroundColor: colors.g1, borderColor: colors.g3 },
              ]}
            >
              <Text style={[styles.chipText, { color: isSelected ? '#FFFFFF' : colors.text }]}>
                {label}
              </Text>
            </Pressable>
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
        <Text accessibilityRole="alert" style={[settingsStyles.hint, { color: colors.err }]}>
          {form.error}
        </Text>
      )}

      <View style={styles.attachments}>
        <Pressable
          onPress={form.attachScreenshot}
          disabled={form.isSending}
          accessibilityRole="button"
          style={({ pressed }) => [styles.attach, pressed && styles.pressed]}
        >
          <Paperclip size={IconSize.sm} strokeWidth={IconStroke} color={colors.accent} />
          <Text style={[styles.attachText, { color: colors.accent }]}>Прикрепить</Text>
        </Pressable>
        {form.screenshotUri && (
          <View>
            <Image
              source={form.screenshotUri}
              style={styles.thumbnail}
              accessibilityLabel="Прикреплённый скриншот"
            />
            <Pressable
              onPress={form.removeScreenshot}
              disabled={form.isSending}
              hitSlop={10}
              accessibilityRole="button"
              accessibilityLabel="Убрать скриншот"
              style={[styles.remove, { backgroundColor: colors.err }]}
            >
              <X size={12} strokeWidth={3} color="#FFFFFF" />
            </Pressable>
          </View>
        )}
      </View>

      <Pressable
        onPress={form.send}
        disabled={isSendOff}
        accessibilityRole="button"
        aria-busy={form.isSending}
        style={({ pressed }) => [
          styles.send,
          { backgroundColor: colors.accent },
          pressed && styles.pressed,
          isSendOff && styles.off,
        ]}
      >
        <Text style={[styles.sendText, { color: colors.onAccent }]}>
          {form.isSending ? 'Отправка...' : 'Отправить'}
        </Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.md },
  chips: { flexDirection: 'row', gap: Spacing.sm },
  chip: {
    flex: 1,
    minHeight: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
  chipText: { fontSize: FontSize.md, fontWeight: '600' },
  message: { minHeight: 112 },
  attachments: { flexDirection: 'row', alignItems: 'center', gap: Spacing.lg, minHeight: 60 },
  attach: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 44 },
  attachText: { fontSize: FontSize.body, fontFamily: FontFamily.medium },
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
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.lg,
  },
  sendText: { fontSize: FontSize.body, fontWeight: '600' },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.6 },
  thanks: { alignItems: 'center', gap: Spacing.lg, paddingVertical: Spacing.xl },
  thanksText: { fontSize: FontSize.lg, lineHeight: 22, textAlign: 'center' },
  more: { fontSize: FontSize.body, fontFamily: FontFamily.medium },
});
