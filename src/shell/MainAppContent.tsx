import {
  type PropsWithChildren,
  startTransition,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReaddressing } from '@/communities/readdress';
import { useUnfinishedMove } from '@/communities/storeByNumber';
import { recoverTeamDrafts } from '@/composer/recovery/recoverTeamDrafts';
import { initResolveUrl } from '@/core/api/mediaAddress';
import { ActiveGroupProvider } from '@/core/community/activeGroup';
import { atWork } from '@/core/community/atWork';
import { logFailure } from '@/core/errors/localLog';
import { subscribeSharedGarageEvents } from '@/garage/data/team/sharedGarageAccess';
import { useEarlyGarageList } from '@/garage/data/useGarageList';
import { useUnfinishedSeries } from '@/garage/data/writes/useUnfinishedSeries';
import type { TabKey } from '@/navigation/routes';
import { TabNavigationProvider, useTabNavigation } from '@/navigation/TabNavigationContext';
import { showShortToast } from '@/platform/dialogs/shortToast';
import { clipped } from '@/platform/screen/clipped';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { PushHandler } from '@/shell/incoming/PushHandler';
import { ShareIntentHandler } from '@/shell/incoming/ShareIntentHandler';
import { TabBar } from '@/shell/tabs/TabBar';
import { TabPages } from '@/shell/tabs/TabPages';
import { ScreenInsetsScope } from '@/ui/layout/ScreenInsetsScope';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { useTheme } from '@/ui/ThemeProvider';
import { useCommunityNumbers } from '@/vk/useCommunityNumbers';
import { GlobalOverlay } from './GlobalOverlay';
import type { Screens } from './screens';
import { useTabStrip } from './tabs/useTabStrip';
import { useVkDataReload } from './useVkDataReload';

type Props = { initialTab?: TabKey };

/** What a signed-in user sees: the tab bar, the strip of tab pages, and the overlays above them. */
export function MainAppContent({ initialTab = 'home' }: Props) {
  const { colors, nav } = useTheme();
  const insets = useSafeAreaInsets();
  const width = useWindowDimensions().width - insets.left - insets.right;
  const strip = useTabStrip(initialTab, width);
  const pressExit = useExitPress();
  useEarlyGarageList();
  useUnfinishedSeries();
  useVkDataReload();
  useCommunityNumbers();
  useReaddressing();
  useUnfinishedMove();
  // Mounted in stages: the tab bar, in the next frame the first page, then all other screens, with the handlers that
  // open them.
  const isBarDrawn = useNextFrame();
  const screens = useScreens(isBarDrawn);

  useEffect(() => {
    void initResolveUrl();
    return subscribeSharedGarageEvents(recoverTeamDrafts);
  }, []);

  const { top, right, left } = insets;
  return (
    <ActiveGroupProvider>
      <TabNavigationProvider
        activeTabKey={strip.activeTab}
        targetTabKey={strip.logicalTab}
        goToTab={strip.goToTab}
        setSwipeEnabled={strip.setSwipeEnabled}
      >
        <AppTabBackHandler onBack={() => strip.goBack() || pressExit()} />
        <TabsLayer>
          <BottomSheetHost>
            <View style={[styles.fill, { backgroundColor: colors.bg }]}>
              <View
                style={{
                  backgroundColor: nav.navBg,
                  paddingTop: top,
                  paddingRight: right,
                  paddingLeft: left,
                }}
              >
                <TabBar
                  width={width}
                  activeTab={strip.activeTab}
                  offset={strip.offset}
                  activeIdx={strip.target}
                  onPressTab={strip.pressTab}
                  hasBadges={screens !== undefined}
                />
              </View>
              <View
                style={[styles.content, { marginRight: right, marginLeft: left }]}
                // Not around the tab bar: on a phone a press there is told before its touch.
                onTouchStart={() => atWork.fire(true)}
              >
                <ScreenInsetsScope consumed>
                  {isBarDrawn && <TabPages strip={strip} width={width} screens={screens} />}
                </ScreenInsetsScope>
              </View>
            </View>
          </BottomSheetHost>
        </TabsLayer>
        <GlobalOverlay screens={screens} />
        {screens && (
          <>
            <PushHandler getActiveTab={strip.getLogicalTab} />
            <ShareIntentHandler getActiveTab={strip.getLogicalTab} />
          </>
        )}
      </TabNavigationProvider>
    </ActiveGroupProvider>
  );
}

const SECOND_PRESS_MS = 2000;

/** The last step of the back button: true for a first press, false for the second, which leaves the app. */
function useExitPress() {
  const lastPress = useRef(Number.NEGATIVE_INFINITY);
  return () => {
    const now = Date.now();
    if (now - lastPress.current < SECOND_PRESS_MS) return false;
    lastPress.current = now;
    showShortToast('Нажмите ещё раз для выхода');
    return true;
  };
}

/** False for the first frame. */
function useNextFrame() {
  const [isNext, setIsNext] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => startTransition(() => setIsNext(true)));
    return () => cancelAnimationFrame(frame);
  }, []);
  return isNext;
}

const RETRY_MS = 2000;

/** Loads all other screens once the first page is mounted; undefined until then. */
function useScreens(isFirstMounted: boolean) {
  const [screens, setScreens] = useState<Screens>();
  useEffect(() => {
    if (!isFirstMounted) return;
    let retry: ReturnType<typeof setTimeout> | undefined;
    let isGone = false;
    async function load() {
      try {
        const loaded = await import('./screens');
        if (!isGone) startTransition(() => setScreens(loaded.screens));
      } catch (error) {
        logFailure('Screens not loaded:', error);
        if (!isGone) retry = setTimeout(load, RETRY_MS);
      }
    }
    void load();
    return () => {
      isGone = true;
      clearTimeout(retry);
    };
  }, [isFirstMounted]);
  return screens;
}

/**
 * Handles the back button if no screen does. Mounted before the screens, because the newest listener is
 * asked first.
 */
function AppTabBackHandler({ onBack }: { onBack: () => boolean }) {
  const step = useEffectEvent(onBack);
  useEffect(() => onHardwareBack(() => step()), []);
  return null;
}

function TabsLayer({ children }: PropsWithChildren) {
  const { activeOverlay, vkEntities, helpParams } = useTabNavigation();
  const isCovered = Boolean(activeOverlay || vkEntities.length > 0 || helpParams);
  return (
    <UnderLayer isCovered={isCovered} style={styles.fill}>
      {children}
    </UnderLayer>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flex: 1, ...clipped },
});
