import { StyleSheet, Text, View } from 'react-native';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';
import type { GarageActions } from './actions/GarageActions';
import { SelectionBar } from './actions/SelectionBar';
import { GarageCalendar } from './calendar/GarageCalendar';
import { garageCapabilityNotice } from './garageCapabilityNotice';
import { useGarageTab, useGarageTabStore } from './garageTabState';
import { GarageHeader } from './header/GarageHeader';
import { garageScreenStyles } from './header/garageScreenStyles';
import { SearchRow } from './header/SearchRow';
import { GarageList } from './list/GarageList';
import type { GarageContent } from './useGarageContent';

type Props = {
  content: GarageContent;
  selection: GarageScopeSelection;
  actions: GarageActions;
  resetKey: number;
};

/** The header, and below it the posts as a list or a calendar. */
export function GarageBody({ content, selection, actions, resetKey }: Props) {
  const { colors } = useAppTheme();
  const scope = useGarageScope();
  const tab = useGarageTabStore();
  const calendarView = useGarageTab((state) => state.calendarView);
  const searchOpen = useGarageTab((state) => state.searchOpen);
  const { env, list, model, shown, searchQuery, problem } = content;
  const notice = garageCapabilityNotice(scope, env);

  return (
    <View style={garageScreenStyles.container}>
      <GarageHeader env={env} selection={selection} actions={actions} />
      {problem && (
        <RefreshProblem
          text={problem.text}
          retryLabel="Повторить обновление Гаража"
          onRetry={() => void list.refetch()}
        />
      )}
      {searchOpen && <SearchRow />}
      {calendarView ? (
        <LoadingNote list={list} />
      ) : (
        <FilterNote
          found={model.shownCount}
          isPartial={list.hasNextPage}
          searchQuery={searchQuery}
        />
      )}
      {notice && <Text style={[styles.note, { color: colors.sub }]}>{notice}</Text>}
      {calendarView ? (
        <GarageCalendar
          items={shown.items.filter(({ status }) => status !== 'sent')}
          vkPostponed={shown.postponed}
          vkSuggested={shown.suggested}
          onSelectItem={(previewItem) => tab.setState({ previewItem })}
          onSelectVkPost={(previewVkPost) => tab.setState({ previewVkPost })}
          onCreateNew={actions.onCreate}
        />
      ) : (
        <GarageList
          model={model}
          items={shown.items}
          env={env}
          actions={actions}
          isShared={scope.kind === 'shared'}
          searchQuery={searchQuery}
          resetKey={resetKey}
          refreshing={content.refreshing}
          onRefresh={content.handleRefresh}
          isLoadingMore={content.isLoadingMore}
          onLoadMore={content.loadMore}
        />
      )}
      <SelectionBar onDelete={actions.onDeleteSelected} />
    </View>
  );
}

/** The days of a calendar look free as long as their posts are not there. */
function LoadingNote({ list }: Pick<GarageContent, 'list'>) {
  const { colors } = useAppTheme();
  if (!list.hasNextPage) return null;
  return (
    <Text style={[styles.note, { color: colors.sub }]}>
      {`Загружено записей: ${list.data?.length} из ${list.totalItems}`}
    </Text>
  );
}

type FilterNoteProps = { found: number; isPartial: boolean; searchQuery: string };

function FilterNote({ found, isPartial, searchQuery }: FilterNoteProps) {
  const { colors } = useAppTheme();
  const onlyAd = useGarageTab((state) => state.onlyAd);
  if (searchQuery.trim()) {
    return (
      <Text aria-live="polite" style={[styles.note, { color: colors.sub }]}>
        {`Найдено: ${found}${isPartial ? ', ищем дальше…' : ''}`}
      </Text>
    );
  }
  if (!onlyAd) return null;
  return <Text style={[styles.note, { color: colors.accent }]}>Только реклама</Text>;
}

const styles = StyleSheet.create({
  note: {
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.sm,
    fontSize: FontSize.md,
    lineHeight: 18,
  },
});
