import LogIn from 'lucide-react-native/icons/log-in';
import X from 'lucide-react-native/icons/x';
import { Linking, View } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { VK_HOME_URL } from '@/core/vkHosts';
import { SupportLink } from '@/support/SupportLink';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { homeStyles } from '../homeStyles';
import type { VkTokenAlert } from './useVkTokenAlert';

type Props = { alert: VkTokenAlert; onFix: () => void; onDismiss: () => void };

export function VkTokenBanner({ alert, onFix, onDismiss }: Props) {
  const isAtVk = alert.action === 'open_vk';
  return (
    <AppCard style={homeStyles.card}>
      <View style={homeStyles.head}>
        <AppIcon icon={LogIn} tone="err" />
        <AppText variant="heading" accessibilityRole="header" style={homeStyles.title}>
          {alert.title}
        </AppText>
        <IconButton
          icon={X}
          size="sm"
          tone="sub"
          label="Скрыть предупреждение"
          onPress={onDismiss}
          style={homeStyles.close}
        />
      </View>
      <AppText style={homeStyles.text}>{alert.text}</AppText>
      <AppButton title={alert.button} onPress={isAtVk ? openVk : onFix} />
      {isAtVk && (
        <AppText tone="sub">
          Не получается? Напишите <SupportLink />.
        </AppText>
      )}
    </AppCard>
  );
}

const openVk = () =>
  void Linking.openURL(VK_HOME_URL).catch((error: Error) =>
    logFailure('vk: openURL failed', error),
  );
