/*
 * Shows the statistics of one community under a heading, a period chooser and a tab bar. The
 * community comes from the active group state, and the loaded settings decide whether the reach
 * and visitor tabs exist. The period and the tab are state of the screen and go down as props, so
 * the tabs stay on the same period: some take its key, others its number of days. Tab bodies lie
 * stacked in one area, where hiding replaces unmounting.
 */
import { type PropsWithChildren, useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { showAlert } from '@/platform/dialogs/alert';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { canShowCommunityStats, resolveStatsTab, type StatsTab, statsUrl } from './communityStats';
import type { StatsPeriod } from './data/publishedPosts';
import { useStatsExport } from './data/useStatsExport';
import { StoriesTab } from './stories/StoriesTab';
import { BestTimeTab } from './tabs/BestTimeTab';
import { PostsTab } from './tabs/PostsTab';
import { ReachTab } from './tabs/ReachTab';
import { VisitorsTab } from './tabs/VisitorsTab';

/**
 * `value` goes to the tabs and the export that take a `StatsPeriod`, `days` to the tabs that count
 * in days, so both must describe the same length.
 */
const PERIODS = [
  { value: '7d', label: '7 дней', days: 7 },
  { value: '30d', label: '30 дней', days: 30 },
  { value: '90d', label: '90 дней', days: 90 },
] as const;

/**
 * These tabs are offered with or without the community's own statistics.
 */
const OWN_TABS = [
  { key: 'posts', label: 'Записи' },
  { key: 'time', label: 'Время' },
  { key: 'stories', label: 'Истории' },
] as const;

/**
 * The two tabs in front are mounted only when `isAvailable` is true; a new one of that kind needs
 * the same condition in the body below.
 */
const ALL_TABS = [
  { key: 'reach', label: 'Охват' },
  { key: 'visitors', label: 'Посещаемость' },
  ...OWN_TABS,
] as const;

/** Statistics of a community: a page of the settings tab or, with `onBack`, an overlay. */
export function StatsScreen({ onBack }: { onBack?: () => void }) {
  const { colors } = useAppTheme();
  const { data: settings } = useSettings();
  const groupId = useShownCommunity();
  const [period, setPeriod] = useState<StatsPeriod>('7d');
  // `find` may return undefined as far as the type knows, so 7 repeats the initial period. With
  // '30d' the result is 30.
  const days = PERIODS.find(({ value }) => value === period)?.days ?? 7;
  const { exportCsv, isExporting } = useStatsExport(groupId);

  const isAvailable = canShowCommunityStats(settings);
  const [tab, setTab] = useState<StatsTab>('reach');
  // `tab` holds the last choice, while everything drawn below follows `shown`. Once the settings
  // are there, the state is corrected during render, and React renders again before it goes on to
  // the children. This ends only if `resolveStatsTab` returns its own result unchanged.
  const shown = resolveStatsTab(tab, isAvailable);
  // Before the settings are loaded, the initial tab may still become available.
  if (settings && tab !== shown) setTab(shown);

  // The link row waits for the settings, so it doesn't flash up while availability is still
  // unknown. If availability is lost later, the reach and visitor tabs are unmounted together with
  // their state.
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <Header groupId={groupId} onBack={onBack} />
      {settings && !isAvailable && <VkStatsRow address={statsUrl(groupId)} />}
      <View style={styles.periods}>
        <ChipChoice inOneLine options={PERIODS} chosen={period} onChoose={setPeriod} />
      </View>
      <SecondaryTabBar
        tabs={isAvailable ? ALL_TABS : OWN_TABS}
        activeKey={shown}
        onChange={setTab}
      />
      <View style={styles.fill}>
        {isAvailable && (
          <>
            <TabBody isShown={shown === 'reach'}>
              <ReachTab groupId={groupId} periodDays={days} />
            </TabBody>
            <TabBody isShown={shown === 'visitors'}>
              <VisitorsTab groupId={groupId} periodDays={days} />
            </TabBody>
          </>
        )}
        <TabBody isShown={shown === 'posts'}>
          <PostsTab
            groupId={groupId}
            period={period}
            onExport={() => void exportCsv(period)}
            isExporting={isExporting}
          />
        </TabBody>
        <TabBody isShown={shown === 'time'}>
          <BestTimeTab groupId={groupId} period={period} />
        </TabBody>
        <TabBody isShown={shown === 'stories'}>
          <StoriesTab groupId={groupId} periodDays={days} />
        </TabBody>
      </View>
    </View>
  );
}

/** The only connected community, or the active one of several. */
function useShownCommunity(): string | null {
  const { groups, activeGroupId } = useActiveGroup();
  // Groups without a `group_id` are left out before counting, so they don't turn a single
  // community into several.
  const [first, ...others] = groups.filter(({ group_id }) => group_id);
  // With one community A the result is A, even if another id or none is active. With A and B, or
  // with no community at all, it is `activeGroupId`, which may be null.
  return first && others.length === 0 ? first.group_id : activeGroupId;
}

function Header({ groupId, onBack }: { groupId: string | null; onBack?: () => void }) {
  const { groups } = useActiveGroup();
  // Called before the branch, because hooks must run in the same order on every render; without an
  // overlay it gets undefined.
  useBackPress(onBack);
  if (onBack) {
    return <ScreenHeader title="Статистика" groupId={groupId ?? undefined} onBack={onBack} />;
  }
  return (
    <View style={styles.header}>
      <AppText variant="title" accessibilityRole="header">
        Статистика
      </AppText>
      {groupId && (
        <AppText variant="note" tone="sub" numberOfLines={1}>
          {findCommunity(groups, groupId)?.display_name ?? groupId}
        </AppText>
      )}
    </View>
  );
}

function VkStatsRow({ address }: { address: string | undefined }) {
  function open() {
    // The row is disabled in this case already; the check also narrows the type to a string for
    // `openURL`.
    if (!address) return;
    // The promise rejects when the address can't be opened, and the alert then describes the way
    // there by hand.
    Linking.openURL(address).catch(() =>
      showAlert(
        'Статистика ВКонтакте',
        'Откройте своё сообщество в приложении ВКонтакте → Управление → Статистика.',
      ),
    );
  }
  return (
    <AppGroup>
      <AppRow
        title="Статистика во ВКонтакте"
        subtitle={address ? 'Посещаемость, охват и аудитория' : 'Выберите сообщество в Настройках'}
        hasChevron
        disabled={!address}
        onPress={open}
      />
    </AppGroup>
  );
}

/**
 * Mounts a tab when it is first shown (all five at once take three times as long) and keeps it mounted. A hidden tab
 * keeps its size too, because FlashList can't measure its rows under `display: none`.
 */
function TabBody({ isShown, children }: PropsWithChildren<{ isShown: boolean }>) {
  // Starting from `isShown` mounts the initial tab in the first render, without an extra pass.
  const [wasShown, setWasShown] = useState(isShown);
  // Set during render, so the tab appears in the same pass in which it is chosen. The condition is
  // false afterwards, which prevents a loop.
  if (isShown && !wasShown) setWasShown(true);
  // The children are only element descriptions until they are returned, so a tab that was never
  // shown runs no hooks and loads nothing.
  if (!wasShown) return null;
  return (
    <UnderLayer isCovered={!isShown} style={[StyleSheet.absoluteFill, !isShown && styles.away]}>
      {children}
    </UnderLayer>
  );
}

/**
 * `away` needs both properties: a later tab lies above an earlier one, so a merely transparent one
 * would still catch the touches meant for the tab below it.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  away: { opacity: 0, pointerEvents: 'none' },
  header: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.md, paddingBottom: Spacing.sm },
  periods: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.xs, paddingBottom: Spacing.sm },
});
