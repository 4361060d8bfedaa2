/*
 * Shows the list of communities in the form, or the pages of one of them when the selected id is
 * found there. The selection is local state: a row or an incoming `request` sets it, and going
 * back from the pages clears it. A new request is taken over during the render, before the choice
 * between list and pages is made. New communities come in through `AddCommunityForm`, and the
 * comments section gets the request only when that part was asked for.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SetupCard } from '@/connect/SetupCard';
import { findCommunity } from '@/core/community/communityIds';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { missingConnection } from '@/core/vkSetup/setupStatus';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { communityName } from '@/records/settings/communityName';
import type { GroupEntry } from '@/records/settings/settings';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { ActiveCommunitySection } from './ActiveCommunitySection';
import { AddCommunityForm } from './AddCommunityForm';
import { CommentsPageSection } from './CommentsPageSection';
import { CommunityPages } from './CommunityPages';

/** The account's communities, and the card of the one that was chosen. */
export function CommunitiesScreen({ title, onBack, request }: SettingsPageProps) {
  const { form, settings } = useSettingsForm();
  const { openOverlay } = useNavigationActions();
  const [selectedId, setSelectedId] = useState(request?.groupId);
  // Starts with the same request as `selectedId`, so the first render doesn't treat it as new.
  // Later ones are compared by identity, so asking for the same community again with a new object
  // counts.
  const [handledRequest, setHandledRequest] = useState(request);
  const [visit, setVisit] = useState(0);
  // Setting state while rendering makes React discard this result and render again at once, so the
  // former selection isn't shown first, as it could be with an effect. `setHandledRequest` is what
  // ends the repetition. A request without a group id clears the selection and leads to the list.
  if (request !== handledRequest) {
    setHandledRequest(request);
    setSelectedId(request?.groupId);
    // The community can be open already, with the page of its bot or scrolled down.
    setVisit(visit + 1);
  }
  // Has to stay above the return for a selected community, or the number of hooks would differ
  // between list and pages.
  const [isAdding, setIsAdding] = useState(false);

  // `selectedId` is kept when the form has no such group: the list then appears with a notice, and
  // the pages open if the group turns up in the form.
  const selected = selectedId ? findCommunity(form.groups, selectedId) : undefined;
  if (selected) {
    const { group_id } = selected;
    // The key makes React mount the pages anew on each new request. For a selected id 123 it goes
    // from "123 0" to "123 1", so the state inside is dropped and the card comes first again.
    return (
      <CommunityPages
        key={`${selectedId} ${visit}`}
        groupId={group_id}
        first="card"
        onBack={() => setSelectedId(undefined)}
      />
    );
  }
  return (
    <SettingsSubScreen title={title} onBack={onBack} keyboard>
      {missingConnection(settings) && <SetupCard style={styles.card} />}
      {selectedId && (
        <AppText tone="sub" aria-live="polite" style={styles.hint}>
          Сообщество отсутствует в текущих настройках. Выберите его из списка или добавьте заново.
        </AppText>
      )}
      <ActiveCommunitySection />

      <SectionLabel topic="groups">{`Сообщества (${form.groups.length})`}</SectionLabel>
      <AppGroup>
        {form.groups.map((group) => (
          <AppRow
            key={group.group_id}
            title={communityName(group)}
            titleLines={2}
            subtitleLines={0}
            subtitle={describeState(
              group,
              settings && findCommunity(settings.groups, group.group_id),
            )}
            hasChevron
            onPress={() => setSelectedId(group.group_id)}
          />
        ))}
        <AppRow
          title="Добавить сообщество"
          left={<AppIcon icon={Plus} tone="accent" />}
          onPress={() => setIsAdding(true)}
        />
      </AppGroup>
      <AppGroup>
        <AppRow title="Сообщения сообщества" hasChevron onPress={() => openOverlay('messages')} />
      </AppGroup>
      <AddCommunityForm isOpen={isAdding} onClose={() => setIsAdding(false)} />

      <CommentsPageSection request={request?.part === 'comments' ? request : undefined} />
    </SettingsSubScreen>
  );
}

type Saved = Pick<GroupEntry, 'comment_guard' | 'birthday' | 'community_token'>;

/**
 * Mixes two sources. Moderator and greetings come from the saved settings, with the saved key,
 * while bot and watermark come from the draft, with the draft's key. An unsaved switch of the bot
 * therefore shows here at once.
 */
function describeState(group: GroupDraft, saved: Saved | undefined): string {
  if (!saved) return 'не сохранено — нажмите «Сохранить»';
  return [
    `id ${group.group_id}`,
    `Модератор ${onOrOff(saved.comment_guard.enabled, saved.community_token)}`,
    `Поздравления ${onOrOff(saved.birthday.enabled)}`,
    `Бот ${onOrOff(group.bot_enabled, group.community_token)}`,
    `Водяной знак ${onOrOff(group.watermark_enabled)}`,
  ].join(' · ');
}

/** `key`: that of the community, for what works with it. */
function onOrOff(isOn: boolean, key?: string): string {
  // Being off wins over a missing key, so the key is mentioned only for what is switched on.
  if (!isOn) return 'выкл';
  // Leaving out `key` means that none is needed, which differs from an empty one: `onOrOff(true)`
  // gives «вкл», `onOrOff(true, ' ')` gives «не работает без ключа».
  return key === undefined || key.trim() ? 'вкл' : 'не работает без ключа';
}

const styles = StyleSheet.create({
  card: { marginHorizontal: Spacing.lg },
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
});
