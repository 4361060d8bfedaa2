import ChartColumn from 'lucide-react-native/icons/chart-column';
import Mail from 'lucide-react-native/icons/mail';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Search from 'lucide-react-native/icons/search';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentsScreen } from '@/comments/recent/CommentsScreen';
import { KeepActiveGroup, useActiveGroup } from '@/core/community/activeGroup';
import { useNavigationActions, useTabNavigation } from '@/navigation/TabNavigationContext';
import type { Tone } from '@/ui/colors/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { SearchField } from '@/ui/kit/SearchField';
import type { ListHandle } from '@/ui/list/QueryList';
import { SettingsLoading } from '@/ui/settings/SettingsLoading';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { Spacing } from '@/ui/tokens';
import { SortSheet } from './header/SortSheet';
import { WallHeader } from './header/WallHeader';
import type { WallView } from './list/buildWallList';
import { getSort, getSortTone, isMetricSort, PERIOD_OPTIONS } from './list/wallSorts';
import { WallFeedTab } from './WallFeedTab';

const DEFAULT_VIEW: WallView = { sortMode: 'new', periodDays: 7, searchQuery: '' };

/** The tab with the active community's wall. */
export function WallScreen() {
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

type WallSearchProps = {
  query: string;
  onChange: (query: string) => void;
  onClose: () => void;
  /** The colour of the sort button: highlighted while a sorting is chosen. */
  sortTone: Tone;
  onSort: () => void;
};

function WallSearch({ sortTone, onSort, ...search }: WallSearchProps) {
  return (
    <View style={styles.search}>
      <SearchField label="Поиск по стене" {...search} style={styles.field} />
      <IconButton icon={SlidersHorizontal} label="Сортировка" tone={sortTone} onPress={onSort} />
    </View>
  );
}

/** Shows the chosen sorting, with a button that resets it. */
function SortStrip({ view, onReset }: { view: WallView; onReset: () => void }) {
  const { sortMode, periodDays } = view;
  const tone = getSortTone(sortMode);
  const period = PERIOD_OPTIONS.find(({ days }) => days === periodDays)?.label;
  const { label } = getSort(sortMode);
  return (
    <View style={styles.strip}>
      <AppIcon icon={SlidersHorizontal} size={16} tone={tone} />
      <AppText variant="chip" tone={tone} style={styles.label}>
        {isMetricSort(sortMode) ? `${label} · ${period}` : label}
      </AppText>
      <IconButton icon={X} size={16} tone={tone} label="Сбросить сортировку" onPress={onReset} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    // The button's padding already leaves enough space.
    marginTop: -Spacing.sm,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
  },
  label: { flexShrink: 1 },
  field: { flex: 1 },
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.xs,
    paddingVertical: Spacing.sm,
  },
});
