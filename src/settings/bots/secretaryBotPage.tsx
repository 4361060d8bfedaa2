/*
 * Describes the settings page of the bot: its entry in the hub with a subtitle, and the screen
 * behind it. The screen lists the communities of the form and, once one is chosen, gives its place
 * to the pages of that community, opened at the bot. The choice is local state, so going back from
 * a community returns to the list, and going back from the list leaves the page.
 */
import MessageSquare from 'lucide-react-native/icons/message-square';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { describeNamesake } from '@/core/community/communityNames';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { communityName } from '@/records/settings/communityName';
import { pluralize } from '@/ui/format/formatNumber';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { CommunityPages } from '../communities/CommunityPages';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { HubFacts, SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { botStatusSubtitle } from './botStatus';

export const secretaryBotPage: SettingsPage = {
  route: 'secretary_bot',
  title: 'Бот-секретарь',
  icon: MessageSquare,
  summary: secretaryBotSubtitle,
  isOffered: ({ settings }) => settings?.secretary_bot_enabled,
  Screen: SecretaryBotScreen,
};

/**
 * Of three communities, two with the bot on and one of those with a key of spaces, the count is 1.
 * The subtitle reads the form, so it follows edits as they are made.
 */
function secretaryBotSubtitle({ form }: Pick<HubFacts, 'form'>): string {
  // Without the community's key a bot reads no messages.
  const count = form.groups.filter(
    ({ bot_enabled, community_token }) => bot_enabled && community_token.trim(),
  ).length;
  if (count === 0) return 'Не включён';
  return `Включён в ${pluralize(count, 'сообществе', 'сообществах', 'сообществах')}`;
}

/** The bots of all communities, and the page of the one that was chosen. */
function SecretaryBotScreen({ title, onBack }: SettingsPageProps) {
  const { form } = useSettingsForm();
  const [selectedId, setSelectedId] = useState<string>();
  // Just the id is kept, and the community is looked up again on each render. An edit in the form
  // therefore shows at once, and a community that is no longer found brings the list back instead
  // of a page without data.
  const selected = selectedId ? findCommunity(form.groups, selectedId) : undefined;
  if (selected) {
    const close = () => setSelectedId(undefined);
    return <CommunityPages groupId={selected.group_id} first="bot" onBack={close} />;
  }
  // The names of all communities go to describeNamesake with each row, because a name can be told
  // from its namesakes only when the others are known.
  const names = form.groups.map(communityName);
  // An empty form gets a hint and a button to the communities tab in place of the list. In a row,
  // parts of the subtitle that are empty are filtered out first, so the dot stands only between
  // two real parts.
  return (
    <SettingsSubScreen title={title} topic="secretary_bot" onBack={onBack}>
      <AppText tone="sub" style={styles.hint}>
        {form.groups.length > 0
          ? 'Бот включается и настраивается для каждого сообщества отдельно'
          : 'Сначала добавьте сообщество: Настройки → Сообщества VK'}
      </AppText>
      {form.groups.length === 0 && (
        <View style={styles.button}>
          <AppButton
            title="Открыть сообщества"
            onPress={() => fireSettingsTab('settings', { focus: 'communities' })}
          />
        </View>
      )}
      {form.groups.length > 0 && (
        <AppGroup>
          {form.groups.map((group) => (
            <AppRow
              key={group.group_id}
              title={communityName(group)}
              titleLines={2}
              subtitle={[
                describeNamesake(group.group_id, communityName(group), names),
                botStatusSubtitle(group),
              ]
                .filter(Boolean)
                .join(' · ')}
              hasChevron
              onPress={() => setSelectedId(group.group_id)}
            />
          ))}
        </AppGroup>
      )}
    </SettingsSubScreen>
  );
}

const styles = StyleSheet.create({
  button: { marginHorizontal: Spacing.lg },
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
});
