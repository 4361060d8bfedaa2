import Send from 'lucide-react-native/icons/send';
import X from 'lucide-react-native/icons/x';
import { View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { markFirstPostDone } from '@/garage/data/writes/firstPost';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { homeStyles } from '../homeStyles';

type Props = { settingsId: string; communityName: string };

/** Shows a new account the two ways to a first post. */
export function FirstPostCard({ settingsId, communityName }: Props) {
  const { setPendingDraft, goToTab } = useNavigationActions();

  function write() {
    setPendingDraft({ text: '' });
    goToTab('garage');
  }

  return (
    <AppCard style={homeStyles.card}>
      <View style={homeStyles.head}>
        <AppIcon icon={Send} tone="accent" />
        <AppText variant="heading" accessibilityRole="header" style={homeStyles.title}>
          Сделайте первый пост
        </AppText>
        <IconButton
          icon={X}
          size="sm"
          tone="sub"
          label="Скрыть подсказку"
          onPress={() => markFirstPostDone(settingsId)}
          style={homeStyles.close}
        />
      </View>
      <AppText style={homeStyles.text}>
        {`${quoteName(communityName)} подключено. «Написать пост» — свой текст и фото. Или вставьте ссылку на пост ВК или Telegram в поле ниже и нажмите «В\u00A0VK».`}
      </AppText>
      <AppText tone="sub">Ключ сообщества для публикации не нужен.</AppText>
      <AppButton title="Написать пост" onPress={write} />
    </AppCard>
  );
}
