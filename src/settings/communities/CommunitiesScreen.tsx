import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Plus from 'lucide-react-native/icons/plus';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SetupCard } from '@/connect/SetupCard';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/findCommunity';
import { missingConnection } from '@/core/connection/missingConnection';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { GroupPickerSheet } from '@/post/group/GroupPickerSheet';
import { communityName } from '@/records/settings/communityName';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { AddCommunitySheet } from './AddCommunitySheet';
import { CommentsPageSection } from './CommentsPageSection';
import { CommunityScreen } from './CommunityScreen';

/** The account's communities, and the card of the one that was chosen. */
export function CommunitiesScreen({ title, onBack, request }: SettingsPageProps) {
  const { form, settings } = useSettingsForm();
  const [selectedId, setSelectedId] = useState(request?.groupId);
  const [answered, setAnswered] = useState(request);
  if (request !== answered) {
    setAnswered(request);
    setSelectedId(request?.groupId);
  }
  const [isAdding, setIsAdding] = useState(false);

  const selected = selectedId ? findCommunity(form.groups, selectedId) : undefined;
  if (selected) {
    const { group_id } = selected;
    return (
      <CommunityScreen key={group_id} groupId={group_id} onBack={() => setSelectedId(undefined)} />
    );
  }
  return (
    <SettingsSubScreen title={title} onBack={onBack} keyboard>
      {missingConnection(settings) && (
        <View style={styles.card}>
          <SetupCard />
        </View>
      )}
      {selectedId && (
        <AppText tone="sub" aria-live="polite" style={styles.hint}>
          Сообщество отсутствует в текущих настройках. Выберите его из списка или добавьте заново.
        </AppText>
      )}
      <ActiveCommunity />

      <SectionLabel topic="groups">{`Сообщества (${form.groups.length})`}</SectionLabel>
      <AppGroup>
        {form.groups.map((group) => (
          <AppRow
            key={group.group_id}
            title={communityName(group)}
            titleLines={2}
            subtitle={stateOf(group, settings && findCommunity(settings.groups, group.group_id))}
            right={<AppIcon icon={ChevronRight} tone="dim" />}
            onPress={() => setSelectedId(group.group_id)}
          />
        ))}
        <AppRow
          title="Добавить сообщество"
          left={<AppIcon icon={Plus} tone="accent" />}
          onPress={() => setIsAdding(true)}
        />
      </AppGroup>
      <AddCommunitySheet isOpen={isAdding} onClose={() => setIsAdding(false)} />

      <CommentsPageSection />
    </SettingsSubScreen>
  );
}

type Saved = { comment_guard: { enabled: boolean }; birthday: { enabled: boolean } };

function stateOf(group: GroupDraft, saved: Saved | undefined): string {
  if (!saved) return 'не сохранено — нажмите «Сохранить»';
  return [
    `id ${group.group_id}`,
    saved.comment_guard.enabled && 'Модератор вкл',
    saved.birthday.enabled && 'Поздравления вкл',
    group.bot_enabled && 'Бот вкл',
    `Водяной знак ${group.watermark_enabled ? 'вкл' : 'выкл'}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/** More rows than these would push the page's own list off the screen. */
const MOST_ROWS = 5;

function ActiveCommunity() {
  const { fills } = useAppTheme();
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  if (groups.length < 2) return null;
  const isShort = groups.length <= MOST_ROWS;
  const rows = isShort ? groups : groups.filter(({ group_id }) => group_id === activeGroupId);
  return (
    <>
      <SectionLabel>Активное сообщество</SectionLabel>
      <AppText variant="note" tone="sub" style={styles.hint}>
        Куда уходят посты с главной. Применяется сразу
      </AppText>
      <AppGroup>
        {rows.map(({ group_id, display_name }) => {
          const isActive = group_id === activeGroupId;
          return (
            <AppRow
              key={group_id}
              title={display_name}
              titleLines={2}
              right={isActive && <View style={[styles.dot, { backgroundColor: fills.edge }]} />}
              accessibilityLabel={`${display_name}${isActive ? ', активное' : ''}`}
              onPress={() => (isShort ? setActiveGroupId(group_id) : sheet.current?.present())}
            />
          );
        })}
        {!isShort && (
          <AppRow
            title="Выбрать другое"
            right={<AppIcon icon={ChevronRight} tone="dim" />}
            onPress={() => sheet.current?.present()}
          />
        )}
      </AppGroup>
      {!isShort && <GroupPickerSheet ref={sheet} />}
    </>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: Spacing.lg },
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  dot: { width: 8, height: 8, borderRadius: Radius.full, marginRight: Spacing.sm },
});
