import { ScrollView, StyleSheet, View } from 'react-native';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { InboxSwitches } from './InboxSwitches';

/** Shown instead of the conversations when the community has no key. */
export function MissingKey({ groupId }: { groupId: string }) {
  const { openOverlay } = useNavigationActions();
  return (
    <ScrollView keyboardShouldPersistTaps="handled">
      <InboxSwitches groupId={groupId} />
      <AppText tone="sub" centred style={styles.text}>
        Для Сообщений нужен ключ сообщества. Получить его можно на главном экране (карточка
        «Название сообщества — нет ключа») или в Настройки → Сообщества VK → сообщество → Ключ
        сообщества.
        {'\n\n'}
        Публикация постов, Гараж и другие функции работают без него — через ключ ВКонтакте.
      </AppText>
      <View style={styles.button}>
        <AppButton
          title="Добавить ключ"
          onPress={() => openOverlay('setup', { step: 'community_key', group_id: groupId })}
        />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  text: { margin: Spacing.lg, lineHeight: 20 },
  button: { marginHorizontal: Spacing.lg },
});
