/*
 * Draws the tab either as one of four sub-tabs or, in their place, as a single open settings page.
 * The page is held in state as an object together with the request that opened it, so opening and
 * closing a page are plain state changes. Requests from elsewhere in the app come through
 * `onSettingsTab`, are resolved to a page or a sub-tab, and pass the leave questions before they
 * change that state. Statistics and parsers stay mounted once shown, while the hub and the trash
 * exist only while they are visible.
 */
import { type PropsWithChildren, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ConnectBoundary } from '@/connect/ConnectBoundary';
import { useReturnAfterKey } from '@/connect/key/useReturnAfterKey';
import { createLeaveQuestions, LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import { onSettingsTab, type SettingsTabKey } from '@/navigation/navigationEvents';
import { ParsersScreen } from '@/parsers/screen/ParsersScreen';
import { useUnreadInStore } from '@/parsers/store/myOrders';
import { StatsScreen } from '@/stats/StatsScreen';
import { TrashScreen } from '@/trash/TrashScreen';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { BackFallback } from '@/ui/layout/BackFallback';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { useInterruptedTests } from './bots/data/useConnectionTest';
import { SettingsFormProvider, useSettingsForm } from './form/SettingsFormProvider';
import { SettingsHub } from './hub/SettingsHub';
import type { SettingsPage, SettingsRequest } from './SettingsPage';
import { findRequestedPage } from './settingsPages';

/**
 * In the order of the bar. `as const` keeps the keys literal, so `TabKey` has just these values,
 * and `satisfies` rejects a key that the navigation events don't know.
 */
const tabs = [
  { key: 'stats', label: 'Статистика' },
  { key: 'parsers', label: 'Парсеры' },
  { key: 'settings', label: 'Настройки' },
  { key: 'trash', label: 'Корзина' },
] as const satisfies readonly { key: SettingsTabKey; label: string }[];

type TabKey = (typeof tabs)[number]['key'];

/** The tab "Ещё". */
export function SettingsScreen() {
  return (
    <SettingsFormProvider>
      <SettingsTab />
    </SettingsFormProvider>
  );
}

/**
 * A component of its own because `useSettingsForm` needs the provider above the component that
 * calls it.
 */
function SettingsTab() {
  const { isLoading, ready } = useSettingsForm();
  useInterruptedTests();
  useReturnAfterKey();
  const unreadInStore = useUnreadInStore();
  const [tab, setTab] = useState<TabKey>('settings');
  const [opened, setOpened] = useState<{ page: SettingsPage; request?: SettingsRequest }>();
  // Kept here and not in the hub, which unmounts whenever a page or another sub-tab takes its
  // place. As a ref it can change without rendering the tab again.
  const hubScrollOffset = useRef(0);
  /**
   * Asked before another page or tab replaces the open page. Only pages with a form of their own ask:
   * edits of the shared settings form stay in it.
   */
  const [questions] = useState(createLeaveQuestions);

  // The effect returns what `onSettingsTab` returns, which React calls as the cleanup. `questions`
  // is created once and never replaced, so the subscription lasts as long as the component does.
  useEffect(
    () =>
      onSettingsTab((target) => {
        // A target that resolves to a page selects the "settings" tab whatever tab it names, so
        // that closing the page leads back to the hub. Without a page the named tab is used, and a
        // tab that isn't in the list is ignored.
        const page = findRequestedPage(target);
        const next = tabs.find(({ key }) => key === (page ? 'settings' : target.tab));
        if (!next) return;
        // Both changes wait in the callback: until it runs, the open page and the tab stay as they
        // were. If there is no page, `setOpened(undefined)` closes the one that is open, which
        // would otherwise cover the requested tab.
        questions.ask(() => {
          setTab(next.key);
          setOpened(page);
        });
      }),
    [questions],
  );

  // After a failed first load every further attempt counts as loading too. It must not unmount the pages: mounted
  // again, they would start the next attempt.
  const [isFirstLoad, setIsFirstLoad] = useState(isLoading);
  // Set during rendering, so React renders again at once without showing the skeleton for another
  // frame. It goes from true to false only, which is what keeps later attempts from bringing the
  // skeleton back. The early return must stay below all the hooks.
  if (isFirstLoad && !isLoading) setIsFirstLoad(false);
  if (isFirstLoad) return <SettingsSkeleton />;
  // Without loaded settings only an independent page is drawn, such as the account page. `opened`
  // itself is kept, so another page that was requested too early appears as soon as `ready` turns
  // true.
  const page = opened && (ready || opened.page.isIndependent) ? opened.page : undefined;
  // The key is the route: a new request for the same page reaches the mounted screen as a changed
  // `request`, while another route mounts a fresh screen. Back leads to the "settings" tab only
  // from the other sub-tabs with no page open. Both `KeepMounted` blocks stand outside the
  // condition, so opening a page hides them and doesn't unmount them.
  return (
    <View style={styles.fill}>
      <BackFallback onBack={page || tab === 'settings' ? undefined : () => setTab('settings')} />
      {page ? (
        <LeaveQuestionsProvider value={questions}>
          <OpenedPage key={page.route}>
            <page.Screen
              title={page.title}
              request={opened?.request}
              onBack={() => setOpened(undefined)}
            />
          </OpenedPage>
        </LeaveQuestionsProvider>
      ) : (
        <>
          <SecondaryTabBar
            tabs={tabs.map((each) =>
              each.key === 'parsers' ? { ...each, badge: unreadInStore } : each,
            )}
            activeKey={tab}
            onChange={setTab}
          />
          {tab === 'trash' && <TrashScreen />}
          {tab === 'settings' && (
            <SettingsHub
              scrollOffset={hubScrollOffset}
              onOpen={(next) => setOpened({ page: next })}
            />
          )}
        </>
      )}
      <KeepMounted isShown={tab === 'stats' && !page}>
        <ConnectBoundary>
          <StatsScreen />
        </ConnectBoundary>
      </KeepMounted>
      <KeepMounted isShown={tab === 'parsers' && !page}>
        <ParsersScreen />
      </KeepMounted>
    </View>
  );
}

/** Mounts its children when they are first shown and only hides them afterwards, so that typed text stays. */
function KeepMounted({ isShown, children }: PropsWithChildren<{ isShown: boolean }>) {
  const [wasShown, setWasShown] = useState(isShown);
  // Goes to true once and is never reset, so hiding the children later doesn't unmount them.
  if (isShown && !wasShown) setWasShown(true);
  // Nothing is mounted before the first showing, so a sub-tab that is never visited doesn't run
  // its effects.
  if (!wasShown) return null;
  return (
    <View style={isShown ? styles.fill : styles.hidden}>
      <BackHandlerScope active={isShown}>{children}</BackHandlerScope>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, hidden: { display: 'none' } });
