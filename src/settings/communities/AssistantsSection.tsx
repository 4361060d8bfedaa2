/*
 * Lists the helpers of one community: rows that open the overlays of moderation and birthday
 * greetings, then a switch and a settings row for the bot. Two states meet here. The overlay rows
 * describe the saved settings and are disabled until the community is among them, while the bot's
 * switch shows the draft in `group`, including edits not saved yet.
 */
import { birthdaySubtitle } from '@/birthday/birthdayTexts';
import { findCommunity, normalizeGroupId } from '@/core/community/communityIds';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { guardSubtitle } from '@/guard/guardTexts';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useBotToggle } from '../bots/data/useBotToggle';
import { useSettingsForm } from '../form/SettingsFormProvider';

type Props = { group: GroupDraft; onOpenBot: () => void };

/** What works in a community by itself, each with a page of its own. */
export function AssistantsSection({ group, onOpenBot }: Props) {
  const { settings } = useSettingsForm();
  const { openOverlay } = useNavigationActions();
  const toggleBot = useBotToggle();
  // Stays undefined while there are no settings, which hides both the switch and the row of the
  // bot.
  const isBotOffered = settings?.secretary_bot_enabled;
  // Undefined for a community that exists only in the form; its rows then ask to save first
  // instead of showing a state.
  const saved = findCommunity(settings?.groups, group.group_id);
  const group_id = normalizeGroupId(group.group_id);
  // The state of the moderator depends on the saved key, so a key just typed into the draft
  // doesn't change that subtitle, though it does change the bot's. `as const` keeps each `key` a
  // literal type; one value serves as the React key, the topic and the name of the overlay to
  // open, so these change together.
  const pages = [
    {
      key: 'comment_guard',
      title: 'Модератор',
      state: guardSubtitle(saved?.comment_guard, Boolean(saved?.community_token)),
    },
    {
      key: 'birthday',
      title: 'Поздравления с днём рождения',
      state: birthdaySubtitle(saved?.birthday),
    },
  ] as const;
  return (
    <>
      <SectionLabel>Помощники</SectionLabel>
      <AppGroup>
        {pages.map(({ key, title, state }) => (
          <AppRow
            key={key}
            title={title}
            titleLines={2}
            topic={key}
            subtitle={saved ? state : 'Сначала сохраните настройки'}
            disabled={!saved}
            hasChevron={Boolean(saved)}
            onPress={() => openOverlay(key, { group_id })}
          />
        ))}
        {isBotOffered && (
          <AppToggle
            title="Бот-секретарь"
            topic="secretary_bot"
            subtitle={
              group.bot_enabled && !group.community_token.trim()
                ? 'Не работает: нет ключа сообщества'
                : 'Меню и приём заявок на рекламу в сообщениях'
            }
            value={group.bot_enabled}
            onValueChange={(isOn) => void toggleBot(group.group_id, isOn)}
          />
        )}
        {isBotOffered && (
          <AppRow
            title="Настроить бота"
            subtitle="Ветки, тексты, цена"
            hasChevron
            onPress={onOpenBot}
          />
        )}
      </AppGroup>
    </>
  );
}
