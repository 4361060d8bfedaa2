/*
 * Lays out all tabs side by side in one wide strip and slides it to show the active one.
 * `useTabStrip` is the single source for this: its gesture, tab presses, `goToTab` and `goBack`
 * belong to one state, and its `offset` drives the strip, the tab bar and the pages alike. The
 * providers around it hand the active group and the tab navigation to the screens.
 */
import { StatusBar } from 'expo-status-bar';
import { useDeferredValue, useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ActiveGroupProvider } from '@/core/activeGroup';
import { initResolveUrl } from '@/core/mediaAddress';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { TabNavigationProvider } from '@/navigation/TabNavigationContext';
import { BottomSheetHost } from '@/ui/kit/BottomSheetHost';
import { ScreenInsetsScope } from '@/ui/layout/ScreenInsetsScope';
import { useTheme } from '@/ui/ThemeProvider';
import { AppTabBackHandler } from './AppTabBackHandler';
import { GlobalOverlay } from './GlobalOverlay';
import { TabBar } from './TabBar';
import { TabPage } from './TabPage';
import { tabScreens } from './tabScreens';
import { useExitPress } from './useExitPress';
import { useTabStrip } from './useTabStrip';

type Props = { initialTab?: TabKey };

/** What a signed-in user sees: the tab bar, the strip of tab pages, and the overlays above them. */
export function MainAppContent({ initialTab = 'home' }: Props) {
  const { colors, isDark } = useTheme();
  const insets = useSafeAreaInsets();
  // The root view pads by the insets, so a page gets only what is left: a window 844 wide with
  // insets of 47 on both sides gives pages of 750. The strip is this width times the number of
  // routes, and both must agree or pages would stop off their edges.
  const width = useWindowDimensions().width - insets.left - insets.right;
  const strip = useTabStrip(initialTab, width);
  // The back handler calls this only when `strip.goBack()` returns something falsy, so going back
  // within the tabs comes before leaving the app.
  const pressExit = useExitPress();
  // The first page is drawn alone; the others follow in the background.
  const areAllMounted = useDeferredValue(true, false);
  const { offset } = strip;
  // Reading the shared value inside the animated style moves the strip without a React render for
  // each frame. A negative offset shifts it left, towards later tabs.
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));

  // Runs once per mount, and drawing doesn't wait for it.
  useEffect(() => {
    void initResolveUrl();
  }, []);

  const { top, right, bottom, left } = insets;
  return (
    <ActiveGroupProvider>
      <TabNavigationProvider
        activeTabKey={strip.activeTab}
        goToTab={strip.goToTab}
        setSwipeEnabled={strip.setSwipeEnabled}
      >
        <AppTabBackHandler onBack={() => strip.goBack() || pressExit()} />
        <BottomSheetHost>
          <View
            style={[
              styles.fill,
              { backgroundColor: colors.bg },
              { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left },
            ]}
          >
            <StatusBar style={isDark ? 'light' : 'dark'} />
            <TabBar
              width={width}
              activeTab={strip.activeTab}
              offset={offset}
              activeIdx={strip.target}
              onPressTab={strip.pressTab}
            />
            <View style={styles.content}>
              <ScreenInsetsScope consumed>
                <GestureDetector gesture={strip.gesture} touchAction="pan-y">
                  <Animated.View style={[styles.strip, { width: width * ROUTES.length }, place]}>
                    {ROUTES.map(({ key }, index) => (
                      <TabPage
                        key={key}
                        index={index}
                        width={width}
                        offset={offset}
                        isActive={key === strip.activeTab}
                      >
                        {(areAllMounted || key === initialTab) &&
                          tabScreens[key]({ garageResets: strip.garageResets })}
                      </TabPage>
                    ))}
                  </Animated.View>
                </GestureDetector>
              </ScreenInsetsScope>
            </View>
          </View>
        </BottomSheetHost>
        <GlobalOverlay />
      </TabNavigationProvider>
    </ActiveGroupProvider>
  );
}

/**
 * `content` clips the strip, which is several pages wide, and the row direction puts the pages in
 * the order of `ROUTES`.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flex: 1, overflow: 'hidden' },
  strip: { flex: 1, flexDirection: 'row' },
});
