import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { useSettings } from '@/core/settings/settings';
import { setupStatus } from '@/core/vkSetup/setupStatus';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { SearchField } from '@/ui/kit/SearchField';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { Spacing } from '@/ui/tokens';
import type { GarageActions } from './actions/GarageActions';
import { SelectionBar } from './actions/SelectionBar';
import { GarageCalendar } from './calendar/GarageCalendar';
import { NO_SEARCH, useGarageTab, useGarageTabStore } from './garageTabState';
import { GarageHeader } from './header/GarageHeader';
import { garageScreenStyles } from './header/garageScreenStyles';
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
  const tab = useGarageTabStore();
  const calendarView = useGarageTab((state) => state.calendarView);
  const searchOpen = useGarageTab((state) => state.searchOpen);
  const onlyAd = useGarageTab((state) => state.onlyAd);
  const { env, list, model, shown, searchQuery, problem, vkProblem } = content;
  const notice = garageCapabilityNotice(env);
  const isPartial = list.hasNextPage && !list.isFetchNextPageError;

  if (problem && !problem.isTransient) {
    return (
      <View style={garageScreenStyles.container}>
        <GarageHeader env={env} selection={selection} actions={actions} hasList={false} />
        <ErrorBanner message={problem.text} onRetry={problem.retry} />
      </View>
    );
  }
  return (
    <View style={garageScreenStyles.container}>
      <GarageHeader env={env} selection={selection} actions={actions} />
      <InvitationNote selection={selection} />
      {env.canSetUp && list.data?.length !== 0 && <VkLoginNote />}
      {problem && (
        <RefreshProblem
          text={problem.text}
          retryLabel="Повторить обновление Гаража"
          onRetry={problem.retry}
        />
      )}
      {vkProblem && !problem && <RefreshProblem text={vkProblem.text} onRetry={vkProblem.retry} />}
      {searchOpen && <GarageSearch />}
      {calendarView ? (
        <LoadingNote list={list} isLoadingMore={content.isLoadingMore} />
      ) : (
        searchQuery.trim() !== '' && (
          <AppText tone="sub" aria-live="polite" style={styles.note}>
            {`Найдено: ${model.shownCount}${isPartial ? ', ищем дальше…' : ''}`}
          </AppText>
        )
      )}
      {onlyAd && (
        <AppText tone="accent" style={styles.note}>
          Только реклама
        </AppText>
      )}
      {notice && (
        <AppText tone="sub" style={styles.note}>
          {notice}
        </AppText>
      )}
      {calendarView ? (
        <GarageCalendar
          shown={shown}
          all={content.all}
          onShowAll={() => tab.setState({ ...NO_SEARCH, onlyAd: false })}
          onSelectItem={(previewItem) => tab.setState({ previewItem })}
          onSelectVkPost={(previewVkPost) => tab.setState({ previewVkPost })}
          onCreateNew={actions.onCreate}
          isPartial={list.hasNextPage || content.isLoadingMore || vkProblem !== undefined}
        />
      ) : (
        <GarageList
          model={model}
          items={shown.items}
          env={env}
          actions={actions}
          searchQuery={searchQuery}
          isGroupKnown={
            !env.canChooseGroup ||
            selection.groupId !== null ||
            // Those of teams can come later, and would move all cards.
            selection.groups.filter(({ personal }) => personal).length < 2
          }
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

/** Leads to the page on which an invitation to a team is answered. */
function InvitationNote({ selection: { invitedTo } }: Pick<Props, 'selection'>) {
  const tab = useGarageTabStore();
  if (!invitedTo) return null;
  return (
    <AppPress onPress={() => tab.setState({ management: true })} style={styles.link}>
      <AppText tone="accent" weight="medium">
        {`Вас приглашают в команду ${quoteName(invitedTo)}`}
      </AppText>
    </AppPress>
  );
}

/** Without the VK login planned posts look as if they would go out. */
function VkLoginNote() {
  const { data: settings } = useSettings({ snapshot: true });
  const { openOverlay } = useNavigationActions();
  const { personalKey, personalKeyBroken, groups } = setupStatus(settings);
  if (groups === 0 || (personalKey && !personalKeyBroken)) return null;
  return (
    <AppPress onPress={() => openOverlay('setup', { step: 'personal_key' })} style={styles.link}>
      <AppText tone="accent" weight="medium">
        Посты не выйдут, пока вы не войдёте через ВКонтакте
      </AppText>
    </AppPress>
  );
}

/** A component of its own, so that typing renders nothing else. */
function GarageSearch() {
  const tab = useGarageTabStore();
  const query = useGarageTab((state) => state.searchQuery);
  return (
    <SearchField
      label="Поиск по тексту"
      query={query}
      onChange={(searchQuery) => tab.setState({ searchQuery })}
      style={styles.search}
    />
  );
}

/** While pages are missing, days of the calendar look free that aren't. */
function LoadingNote({ list, isLoadingMore }: Pick<GarageContent, 'list' | 'isLoadingMore'>) {
  if (!list.hasNextPage) {
    return isLoadingMore ? (
      <AppText tone="sub" style={styles.note}>
        Загрузка постов из ВКонтакте...
      </AppText>
    ) : null;
  }
  return (
    <AppText tone="sub" style={styles.note}>
      {`Загружено постов: ${list.data?.length} из ${list.totalItems}`}
    </AppText>
  );
}

const styles = StyleSheet.create({
  link: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
  search: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  note: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm, lineHeight: 18 },
});

/** Tells an editor why a team's garage can't publish fully, and who can change that. */
function garageCapabilityNotice({
  profileLoaded,
  canPublish,
  configured,
}: GarageEnv): string | null {
  if (!profileLoaded) return null;
  if (!canPublish) return 'У владельца не работает связь с ВКонтакте — напишите ему';
  return configured
    ? null
    : 'Владелец не настроил подпись и водяной знак для этой группы — записи выйдут без них';
}
