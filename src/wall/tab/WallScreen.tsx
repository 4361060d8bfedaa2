import ChartColumn from 'lucide-react-native/icons/chart-column';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Search from 'lucide-react-native/icons/search';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentsScreen } from '@/comments/recent/CommentsScreen';
import { KeepActiveGroup, useActiveGroup } from '@/core/community/activeGroup';
import { useNavigationActions, useTabNavigation } from '@/navigation/TabNavigationContext';
import { ActiveGroupPage } from '@/ui/layout/ActiveGroupPage';
import type { ListHandle } from '@/ui/list/QueryList';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { SortSheet } from './header/SortSheet';
import { SortStrip } from './header/SortStrip';
import { WallHeader } from './header/WallHeader';
import { WallSearch } from './header/WallSearch';
import type { WallView } from './list/buildWallList';
import { getSort, getSortTone } from './list/wallSorts';
import { WallFeedTab } from './WallFeedTab';

const DEFAULT_VIEW: WallView = { sortMode: 'new', periodDays: 7, searchQuery: '' };

/** The tab with the active community's wall. */
export function WallScreen() {
  return (
    <ActiveGroupPage>
      <ActiveWall />
    </ActiveGroupPage>
  );
}

function ActiveWall() {
  const { activeGroupId } = useActiveGroup();
  const isInFront = useTabNavigation().targetTabKey === 'comments';
  if (!activeGroupId) return <SettingsLoading />;
  return <Wall groupId={activeGroupId} isInFront={isInFront} />;
}

type Props = {
  groupId: string;
  /** Whether the tab is visible. Its sheets would cover the other tabs, so they are shown only then. */
  isInFront: boolean;
};

function Wall({ groupId, isInFront }: Props) {
  const list = useRef<ListHandle>(null);
  const [view, setView] = useState({ ...DEFAULT_VIEW, isSearching: false, groupId });
  const [sheet, setSheet] = useState<'menu' | 'sort' | null>(null);
  const [areCommentsOpen, setAreCommentsOpen] = useState(false);
  const { openOverlay } = useNavigationActions();

  // Reset search and sorting when the user switches to another community.
  if (view.groupId !== groupId) setView({ ...DEFAULT_VIEW, isSearching: false, groupId });
  const change = (next: Partial<typeof view>) => setView((current) => ({ ...current, ...next }));

  const { sortMode, searchQuery } = view;
  const isSorted = sortMode !== 'new';
  if (areCommentsOpen) {
    return (
      <KeepActiveGroup>
        <CommentsScreen isInFront={isInFront} onBack={() => setAreCommentsOpen(false)} />
      </KeepActiveGroup>
    );
  }
  return (
    <View style={styles.fill}>
      <WallFeedTab ref={list} groupId={groupId} view={view} isInFront={isInFront}>
        {view.isSearching ? (
          <WallSearch
            query={searchQuery}
            onChange={(query) => change({ searchQuery: query })}
            onClose={() => change({ searchQuery: '', isSearching: false })}
            sortTone={isSorted ? getSortTone(sortMode) : 'sub'}
            onSort={() => setSheet('sort')}
          />
        ) : (
          <WallHeader
            groupId={groupId}
            onMenu={() => setSheet('menu')}
            onTop={() => list.current?.scrollToTop()}
          />
        )}
        {isSorted && <SortStrip view={view} onReset={() => change({ sortMode: 'new' })} />}
      </WallFeedTab>
      <MenuSheet
        value={(isInFront && sheet === 'menu') || null}
        snapPoints={['90%']}
        actions={() => [
          {
            label: 'Комментарии',
            icon: MessageCircle,
            onPress: () => setAreCommentsOpen(true),
          },
          {
            label: 'Поиск по стене',
            icon: Search,
            onPress: () => change({ isSearching: true }),
          },
          {
            label: 'Сообщения сообществу',
            icon: Mail,
            onPress: () => openOverlay('messages', { group_id: groupId }),
          },
          {
            label: 'Сортировка',
            icon: SlidersHorizontal,
            subtitle: isSorted ? getSort(sortMode).label : undefined,
            onPress: () => setSheet('sort'),
          },
          {
            label: 'Статистика группы',
            icon: ChartColumn,
            onPress: () => openOverlay('stats'),
          },
        ]}
        onClose={() => setSheet((current) => (current === 'menu' ? null : current))}
      />
      <SortSheet
        isOpen={isInFront && sheet === 'sort'}
        view={view}
        onChange={change}
        onClose={() => setSheet(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
