import type { LucideIcon } from 'lucide-react-native';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Pen from 'lucide-react-native/icons/pen';
import { Linking, StyleSheet, View } from 'react-native';
import {
  SUPPORT_EMAIL,
  SUPPORT_TG,
  SUPPORT_TG_APP_URL,
  SUPPORT_TG_WEB_URL,
  supportMailtoUrl,
} from '@/support/supportContacts';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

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
    <AppPress
      onPress={onPress}
      accessibilityLabel={value ? `${title}: ${value}` : title}
      style={[styles.way, { backgroundColor: colors.g1 }]}
    >
      <AppIcon icon={Icon} size="md" tone="text" />
      <View style={styles.texts}>
        <AppText variant="row" weight="medium">
          {title}
        </AppText>
        {value && <AppText tone="accent">{value}</AppText>}
        {hint && (
          <AppText variant="note" tone="sub" style={styles.hint}>
            {hint}
          </AppText>
        )}
      </View>
    </AppPress>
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
  texts: { flex: 1, gap: 2 },
  hint: { lineHeight: 16 },
});
