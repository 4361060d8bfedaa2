import type { LucideIcon } from 'lucide-react-native';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Pen from 'lucide-react-native/icons/pen';
import { Linking, Pressable, StyleSheet, Text, View } from 'react-native';
import {
  SUPPORT_EMAIL,
  SUPPORT_TG,
  SUPPORT_TG_APP_URL,
  SUPPORT_TG_WEB_URL,
  supportMailtoUrl,
} from '@/support/supportContacts';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

const openMail = () => Linking.openURL(supportMailtoUrl('Вопрос по Razude')).catch(() => {});

const openTelegram = () =>
  Linking.openURL(SUPPORT_TG_APP_URL)
    .catch(() => Linking.openURL(SUPPORT_TG_WEB_URL))
    .catch(() => {});

export function SupportWays({ onWrite }: { onWrite: () => void }) {
  return (
    <View style={styles.list}>
      <Way
        icon={Pen}
        title="Написать в приложении"
        hint="Ответим на e-mail вашего аккаунта, обычно в течение дня"
        onPress={onWrite}
      />
      {SUPPORT_EMAIL !== '' && (
        <Way icon={Mail} title="E-mail" value={SUPPORT_EMAIL} onPress={openMail} />
      )}
      {SUPPORT_TG !== '' && (
        <Way
          icon={MessageCircle}
          title="Telegram"
          value={SUPPORT_TG}
          hint="если у вас работает Telegram"
          onPress={openTelegram}
        />
      )}
    </View>
  );
}

type WayProps = {
  icon: LucideIcon;
  title: string;
  value?: string;
  hint?: string;
  onPress: () => void;
};

function Way({ icon: Icon, title, value, hint, onPress }: WayProps) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={value ? `${title}: ${value}` : title}
      style={({ pressed }) => [
        styles.way,
        { backgroundColor: colors.g1 },
        pressed && styles.pressed,
      ]}
    >
      <Icon size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: colors.text }]}>{title}</Text>
        {value && <Text style={[styles.value, { color: colors.accent }]}>{value}</Text>}
        {hint && <Text style={[styles.hint, { color: colors.sub }]}>{hint}</Text>}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.sm },
  way: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.lg,
    padding: Spacing.lg,
    borderRadius: Radius.card,
  },
  pressed: { opacity: 0.7 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: FontSize.lg, fontWeight: '500' },
  value: { fontSize: FontSize.body },
  hint: { fontSize: FontSize.sm, lineHeight: 16 },
});
