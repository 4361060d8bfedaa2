import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { buildCommunitySettingsUrl } from '@/connect/key/buildCommunitySettingsUrl';
import { COMMUNITY_SETTINGS_PATH } from '@/connect/key/communityKeyTexts';
import { KeyHowToCards } from '@/connect/key/KeyHowToCards';
import { findCommunity } from '@/core/community/findCommunity';
import { quotedName } from '@/core/community/quotedName';
import { normalizeKeyInput } from '@/core/connection/vkKeys';
import { useGarageList } from '@/garage/data/useGarageList';
import { showAlert } from '@/platform/dialogs/alert';
import { communityName } from '@/records/settings/communityName';
import { askWhether } from '@/ui/askWhether';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { CommunityWatermark } from './CommunityWatermark';

type Props = { groupId: string; onBack: () => void };

/** One community of the settings form: its name, key, hashtags and watermark. */
export function CommunityScreen({ groupId, onBack }: Props) {
  const { form, updateGroup, removeGroup } = useSettingsForm();
  const [isHowToOpen, setIsHowToOpen] = useState(false);
  const { data: posts = [] } = useGarageList();
  const group = findCommunity(form.groups, groupId);
  if (!group) return null;

  const title = communityName(group);

  async function askToRemove() {
    const waiting = posts.filter(
      ({ status, target_group }) =>
        ['pending', 'scheduled'].includes(status) && target_group === groupId,
    ).length;
    const isAgreed = await askWhether({
      title: `Удалить ${quotedName(title)} из Razude?`,
      message: [
        'Публикации и Модератор для него станут недоступны. Чтобы применить, нажмите «Сохранить» в списке сообществ.',
        waiting > 0 && waitingText(waiting),
      ]
        .filter(Boolean)
        .join('\n\n'),
      yes: 'Удалить',
      isDestructive: true,
    });
    if (!isAgreed) return;
    removeGroup(groupId);
    onBack();
  }

  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false} keyboard>
      <SettingsCard>
        <LabelledField
          label="Название"
          placeholder="Название сообщества"
          hint={`id ${groupId}`}
          returnKeyType="done"
          autoCapitalize="sentences"
          max={255}
          value={group.display_name}
          onChangeText={(display_name) => updateGroup(groupId, { display_name })}
        />
      </SettingsCard>

      <SectionLabel topic="community_token">Ключ сообщества</SectionLabel>
      <SettingsCard>
        <LabelledField
          label="Ключ сообщества"
          isLabelShown={false}
          placeholder="Ключ сообщества VK (необязательно)"
          secureTextEntry
          max={1024}
          paste={normalizeKeyInput}
          value={group.community_token}
          onChangeText={(text) =>
            updateGroup(groupId, { community_token: normalizeKeyInput(text) })
          }
        />
        <AppText variant="note" tone="sub">
          Для бота-секретаря: права «сообщения сообщества» и, рекомендуем, «управление сообществом»
        </AppText>
        <AppText variant="note" tone="sub">
          Это ключ сообщества. Вход для личной страницы — в Настройки → Вход ВКонтакте
        </AppText>
        <AppButton
          title="Открыть сообщество ВК"
          variant="secondary"
          onPress={() => void openCommunityVk(groupId)}
        />
        <AppButton
          title={isHowToOpen ? 'Скрыть инструкцию' : 'Как получить ключ'}
          variant="secondary"
          expanded={isHowToOpen}
          onPress={() => setIsHowToOpen(!isHowToOpen)}
        />
        {isHowToOpen && <KeyHowToCards context="settings" />}
        <AppText variant="note" tone="sub">
          После вставки ключа нажмите «Сохранить» внизу экрана. Razude проверит ключ перед
          сохранением.
        </AppText>
      </SettingsCard>

      <SectionLabel>Хештеги</SectionLabel>
      <SettingsCard>
        <LabelledField
          label="Хештеги сообщества"
          isLabelShown={false}
          placeholder="#тверь #новости"
          hint="Кнопка «Хештеги» под полем ввода допишет их к посту, если их там ещё нет"
          max={300}
          value={group.hashtags}
          onChangeText={(hashtags) => updateGroup(groupId, { hashtags })}
        />
      </SettingsCard>

      <CommunityWatermark group={group} />

      <View style={styles.foot}>
        <AppButton title="Удалить сообщество" variant="danger" onPress={() => void askToRemove()} />
      </View>
    </SettingsSubScreen>
  );
}

const waitingText = (count: number) =>
  count === 1
    ? 'Не выйдет и запись из гаража: перенесите её в другое сообщество или удалите.'
    : `Не выйдут и записи из гаража, их ${count}: перенесите их в другое сообщество или удалите.`;

/** Leads to VK's page of the community's keys, or says where it is. */
async function openCommunityVk(groupId: string) {
  const url = buildCommunitySettingsUrl(groupId);
  if (!url) {
    showAlert('Откройте сообщество в ВК', COMMUNITY_SETTINGS_PATH);
    return;
  }
  await Linking.openURL(url).catch(() =>
    showAlert('Не удалось открыть ВК', COMMUNITY_SETTINGS_PATH),
  );
}

const styles = StyleSheet.create({
  foot: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.xl },
});
