/*
 * Shows and edits one community inside the shared settings form. The fields hold no text of their
 * own: a keystroke goes to `updateGroup` with the community's id, and the changed group comes back
 * through `form.groups` on the next render. The sections for the key, the watermark and the
 * assistants get the same `group` object. Removal, after a confirmation, changes only the form
 * too.
 */
import { StyleSheet, View } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { communityName } from '@/records/settings/communityName';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppButton } from '@/ui/kit/AppButton';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { AssistantsSection } from './AssistantsSection';
import { CommunityKeySection } from './CommunityKeySection';
import { CommunityWatermark } from './CommunityWatermark';

type Props = { groupId: string; onBack: () => void; onOpenBot: () => void };

/** One community of the settings form: its name, key, hashtags and watermark. */
export function CommunityScreen({ groupId, onBack, onOpenBot }: Props) {
  const { form, updateGroup, removeGroup } = useSettingsForm();
  const group = findCommunity(form.groups, groupId);
  // The group can be missing while the screen is still mounted, for instance when `removeGroup`
  // has taken it out and `onBack` hasn't closed the screen yet. The hook stands above this return,
  // because React needs the same hooks in each render.
  if (!group) return null;

  const title = communityName(group);

  async function askToRemove() {
    const isAgreed = await showConfirm({
      title: `Удалить ${quoteName(title)} из Razude?`,
      message: [
        'Публикации и Модератор для него станут недоступны.',
        'Навсегда удалятся его ключ, хештеги, водяной знак, бот, настройки Модератора и поздравлений.',
        'Чтобы применить, нажмите «Сохранить» в списке сообществ.',
      ].join('\n\n'),
      yes: 'Удалить',
      isDestructive: true,
    });
    if (!isAgreed) return;
    // Takes the community out of the form only; the stored record keeps it until a save. If it is
    // added again by the same id before that, `addGroup` finds it in the stored settings and
    // brings back its key and bot.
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

      <CommunityKeySection group={group} />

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

      <AssistantsSection group={group} onOpenBot={onOpenBot} />

      <View style={styles.foot}>
        <AppButton title="Удалить сообщество" variant="danger" onPress={() => void askToRemove()} />
      </View>
    </SettingsSubScreen>
  );
}

const styles = StyleSheet.create({
  foot: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.xl },
});
