import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { AppPress } from '@/ui/kit/AppPress';
import { RazudeMonogram } from '@/ui/RazudeMonogram';
import { useTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';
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
              <TabLabel
                title={title}
                tabIndex={index}
                activeIdx={activeIdx}
                // Fits beside a badge. A larger title would shrink on its own, beside larger ones.
                maxFontSizeMultiplier={width / 290}
              />
              {hasBadges && tabBadges[key] && <View style={styles.badge}>{tabBadges[key]()}</View>}
            </>
          )}
        </AppPress>
      ))}
    </View>
  );
}

type TabIndicatorProps = { offset: SharedValue<number>; tabWidth: number };

/** Follows the strip, so it stays under the finger and rests under its tab. */
function TabIndicator({ offset, tabWidth }: TabIndicatorProps) {
  const { fills, navbarStyle } = useTheme();
  const position = useAnimatedStyle(() => ({
    transform: [{ translateX: -offset.get() / ROUTES.length }],
  }));
  const accent = fills.edge;
  const shape = {
    underline: [styles.underline, { backgroundColor: accent }],
    glass: [
      styles.inset,
      styles.glass,
      { borderColor: `${accent}30`, backgroundColor: `${accent}1A` },
    ],
    pill: [styles.inset, styles.pill, { backgroundColor: `${accent}30` }],
  }[navbarStyle];

  return (
    <Animated.View style={[styles.indicator, { width: tabWidth }, position]}>
      <View style={shape} />
    </Animated.View>
  );
}

type RazudeTabIconProps = { tabIndex: number; activeIdx: SharedValue<number> };

function RazudeTabIcon({ tabIndex, activeIdx }: RazudeTabIconProps) {
  const opacity = useAnimatedStyle(() => ({ opacity: activeIdx.get() === tabIndex ? 1 : 0.5 }));
  return (
    <Animated.View style={[styles.tile, opacity]}>
      <RazudeMonogram size={18} />
    </Animated.View>
  );
}

type TabLabelProps = {
  title: string;
  tabIndex: number;
  activeIdx: SharedValue<number>;
  maxFontSizeMultiplier: number;
};

function TabLabel({ title, tabIndex, activeIdx, maxFontSizeMultiplier }: TabLabelProps) {
  const { ink, nav } = useTheme();
  const { accent } = ink;
  const { navText } = nav;
  const look = useAnimatedStyle(() =>
    activeIdx.get() === tabIndex
      ? { color: accent, fontFamily: FontFamily.semibold }
      : { color: navText, fontFamily: FontFamily.medium },
  );
  return (
    <Animated.Text
      style={[styles.label, look]}
      numberOfLines={1}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      adjustsFontSizeToFit
    >
      {title}
    </Animated.Text>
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
  tile: {
    width: 28,
    height: 28,
    borderRadius: 7,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: '#1C1C2E',
    alignItems: 'center',
    justifyContent: 'center',
  },
  indicator: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  underline: { position: 'absolute', bottom: 0, left: 0, right: 0, height: 2 },
  inset: { position: 'absolute', top: 6, bottom: 6, left: 4, right: 4 },
  glass: { borderRadius: 8, borderWidth: 1 },
  pill: { borderRadius: 20 },
  label: { fontSize: FontSize.md, flexShrink: 1 },
});
