import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Pen from 'lucide-react-native/icons/pen';
import { Linking } from 'react-native';
import {
  SUPPORT_EMAIL,
  SUPPORT_TG,
  SUPPORT_TG_APP_URL,
  SUPPORT_TG_WEB_URL,
  supportMailtoUrl,
} from '@/support/supportContacts';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';

const openMail = () => Linking.openURL(supportMailtoUrl('Вопрос по Razude')).catch(() => {});

const openTelegram = () =>
  Linking.openURL(SUPPORT_TG_APP_URL)
    .catch(() => Linking.openURL(SUPPORT_TG_WEB_URL))
    .catch(() => {});

export function SupportChannels({ onWrite }: { onWrite: () => void }) {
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
