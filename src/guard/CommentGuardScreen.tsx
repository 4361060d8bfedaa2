import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity, normalizeGroupId } from '@/core/community/communityIds';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { EmptyState } from '@/ui/list/EmptyState';
import { ConnectedCommunity } from '@/ui/settings/ConnectedCommunity';
import { GroupRecordLoader } from '@/ui/settings/GroupRecordLoader';
import { BannedTab } from './blacklist/BannedTab';
import { JournalTab } from './journal/JournalTab';
import { useGuardConfig } from './rules/guardConfig';
import { RulesPage } from './rules/RulesPage';

const tabs = [
  { key: 'rules', label: 'Правила' },
  { key: 'banned', label: 'Чёрный список' },
  { key: 'journal', label: 'Журнал' },
] as const;

type Tab = (typeof tabs)[number]['key'];

const toGuardTab = (asked: string | undefined): Tab =>
  tabs.find(({ key }) => key === asked)?.key ?? 'rules';

type Props = { groupId: string | undefined; initialTab: string | undefined; onBack: () => void };

/** The comment guard of one community: its journal, blacklist and rules. */
export function CommentGuardScreen({ groupId = '', initialTab, onBack }: Props) {
  const { groups } = useActiveGroup();
  // Its records are kept under the id that is stored, while a push has its number.
  const gid = normalizeGroupId(findCommunity(groups, groupId)?.group_id ?? groupId);
  const { overlayQuestions } = useTabNavigation();
  const showSettings = useShowSettings();
  const [tab, setTab] = useState(() => toGuardTab(initialTab));

  return (
    <View style={styles.fill}>
      <ScreenHeader
        title="Модератор"
        groupId={gid || undefined}
        topic="comment_guard"
        onBack={() => overlayQuestions.ask(onBack)}
      />
      {gid ? (
        <ConnectedCommunity gid={gid} page="Модератор">
          <SecondaryTabBar
            tabs={tabs}
            activeKey={tab}
            // The rules ask first when they have unsaved changes.
            onChange={(next) => next !== tab && overlayQuestions.ask(() => setTab(next))}
          />
          {tab === 'rules' && <RulesTab gid={gid} />}
          {tab === 'banned' && <BannedTab gid={gid} />}
          {tab === 'journal' && <JournalTab gid={gid} />}
        </ConnectedCommunity>
      ) : (
        <EmptyState
          title="Группа не выбрана"
          subtitle="Откройте «Модератор» из карточки группы в Настройках"
          action={{
            title: 'Открыть сообщества',
            onPress: () => showSettings('settings', { focus: 'communities' }),
          }}
        />
      )}
    </View>
  );
}

const RulesTab = ({ gid }: { gid: string }) => (
  <GroupRecordLoader gid={gid} query={useGuardConfig(gid)} what="Правила">
    {(read, readAt) => <RulesPage gid={gid} read={read} readAt={readAt} />}
  </GroupRecordLoader>
);

const styles = StyleSheet.create({ fill: { flex: 1 } });
