/*
 * Edits the access key of one community and helps the user to get one. The key lives in the draft
 * of the group, not in this component, and each change of the text goes there through
 * `updateGroup`; saving is left to the form. The two buttons don't touch the draft: one opens the
 * community's settings at VK, the other unfolds the instructions in place.
 */
import { useState } from 'react';
import { Linking } from 'react-native';
import { buildCommunitySettingsUrl } from '@/connect/key/buildCommunitySettingsUrl';
import { COMMUNITY_SETTINGS_PATH } from '@/connect/key/communityKeyTexts';
import { KeyHowToCards } from '@/connect/key/KeyHowToCards';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { normalizeKeyInput } from '@/core/vkSetup/vkKeys';
import { showAlert } from '@/platform/dialogs/alert';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useSettingsForm } from '../form/SettingsFormProvider';

/** The community's VK access key, with instructions for getting one. */
export function CommunityKeySection({ group }: { group: GroupDraft }) {
  const { updateGroup } = useSettingsForm();
  // Kept only here, so the instructions are folded again whenever the section is mounted anew.
  const [isHowToOpen, setIsHowToOpen] = useState(false);
  // The text is normalized before it reaches the draft, and the field shows the draft, so the user
  // sees the key in the form in which it would be saved. Pasting is given the same function, which
  // keeps both ways of input alike. The patch names only `community_token`, with the group found
  // by its id.
  return (
    <>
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
            updateGroup(group.group_id, { community_token: normalizeKeyInput(text) })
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
          onPress={() => void openCommunityVk(group.group_id)}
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
    </>
  );
}

/** Opens the community's settings at VK, where its keys are made, or tells the way there. */
async function openCommunityVk(groupId: string) {
  // The id comes from the draft, so the button also works for a community that hasn't been saved
  // yet.
  const url = buildCommunitySettingsUrl(groupId);
  // Without an address nothing is opened. The title of this alert asks the user to go there by
  // hand, while the one below reports a failed attempt; both give the same path through the
  // settings.
  if (!url) {
    showAlert('Откройте сообщество в ВК', COMMUNITY_SETTINGS_PATH);
    return;
  }
  // `openURL` rejects when the address can't be opened. The button ignores the returned promise,
  // so the failure has to be handled here, or it would end as an unhandled rejection and the user
  // would see nothing.
  await Linking.openURL(url).catch(() =>
    showAlert('Не удалось открыть ВК', COMMUNITY_SETTINGS_PATH),
  );
}
