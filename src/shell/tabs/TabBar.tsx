import { StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { AppPress } from '@/ui/kit/AppPress';
import { useTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { RazudeTabIcon } from './RazudeTabIcon';
import { TabIndicator } from './TabIndicator';
import { TabLabel } from './TabLabel';
import { MessagesBadge, tabBadges } from './tabBadges';

type Props = {
  width: number;
  activeTab: TabKey;
  offset: SharedValue<number>;
  activeIdx: SharedValue<number>;
  onPressTab: (index: number) => void;
  /** False at the start, so that the requests behind the badges don't delay the first page. */
  hasBadges: boolean;
};

export function TabBar({ width, activeTab, offset, activeIdx, onPressTab, hasBadges }: Props) {
  const { nav, logoTab } = useTheme();
  return (
    <View accessibilityRole="tablist" style={[styles.bar, { backgroundColor: nav.navBg }]}>
      <TabIndicator offset={offset} tabWidth={width / ROUTES.length} />
      {ROUTES.map(({ key, title }, index) => (
        <AppPress
          key={key}
          // Tabs switch on touch-down. Screen readers never touch down: for them there is the
          // accessibility action.
          onPressIn={() => onPressTab(index)}
          // Without `onPress` the browser build ignores a quick press.
          onPress={() => {}}
          haptic="none"
          ownLook
          accessibilityActions={[{ name: 'activate' }]}
          onAccessibilityAction={() => onPressTab(index)}
          accessibilityRole="tab"
          aria-selected={key === activeTab}
          style={styles.tab}
        >
          {key === logoTab ? (
            <View>
              <View accessibilityRole="image" accessibilityLabel={title}>
                <RazudeTabIcon tabIndex={index} activeIdx={activeIdx} />
              </View>
              {hasBadges && (
                <View style={styles.logoBadge}>
                  <MessagesBadge />
                </View>
              )}
            </View>
          ) : (
            <>
              <TabLabel title={title} tabIndex={index} activeIdx={activeIdx} />
              {hasBadges && tabBadges[key] && <View style={styles.badge}>{tabBadges[key]()}</View>}
            </>
          )}
        </AppPress>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', paddingVertical: Spacing.sm - 2 },
  badge: { marginLeft: 1, marginTop: -10 },
  logoBadge: { position: 'absolute', top: -4, right: -8 },
  tab: {
    flex: 1,
    flexDirection: 'row',
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 2,
  },
});
