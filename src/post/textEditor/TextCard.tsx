import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import Svg, { Circle, Path, Text } from 'react-native-svg';
import { useFontScale } from '@/platform/screen/fontScale';
import { POST_TEXT_MAX } from '@/records/posts/postFields';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { DraftText } from './createDraftText';
import { COUNTER_HEIGHT, PostTextInput } from './PostTextInput';
import { useDraftTextValue } from './useDraftTextValue';

type Props = {
  text: DraftText;
  placeholder?: string;
  /** A longer text turns the frame red, but is never cut. */
  maxLength?: number;
  editable: boolean;
  autoFocus?: boolean;
  /** The toolbar, below the text. */
  children?: ReactNode;
};

/** The text field of a post, with a character counter. */
export function TextCard({
  text,
  placeholder,
  maxLength = POST_TEXT_MAX,
  editable,
  autoFocus,
  children,
}: Props) {
  const { colors, ink } = useAppTheme();
  const [isFocused, setIsFocused] = useState(false);
  const hasText = useDraftTextValue(text, (latest) => latest !== '');
  const isTooLong = useDraftTextValue(text, (latest) => latest.length > maxLength);

  let frame = isFocused ? colors.accent : colors.border;
  if (isTooLong) frame = colors.err;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <View style={[styles.field, !children && styles.alone, { borderColor: frame }]}>
        <Watermark isFaint={!hasText} />
        <PostTextInput
          text={text}
          placeholder={placeholder}
          editable={editable}
          autoFocus={autoFocus}
          onFocusChange={setIsFocused}
        />
        <Counter text={text} maxLength={maxLength} color={isTooLong ? ink.err : ink.sub} />
      </View>
      {children && <View style={[styles.tools, { borderColor: colors.border }]}>{children}</View>}
    </View>
  );
}

type CounterProps = { text: DraftText; maxLength: number; color: string };

function Counter({ text, maxLength, color }: CounterProps) {
  const length = useDraftTextValue(text, (latest) => latest.length);
  return (
    <View style={styles.counter}>
      <AppText
        variant="tiny"
        style={[styles.count, { color }]}
      >{`${length} / ${maxLength}`}</AppText>
    </View>
  );
}

function Watermark({ isFaint }: { isFaint: boolean }) {
  const { ink } = useAppTheme();
  const aboveCounter = { bottom: Spacing.sm + COUNTER_HEIGHT * useFontScale() };
  const opacity = useSharedValue(0.06);
  useEffect(() => {
    opacity.set(withTiming(isFaint ? 0.06 : 0.15, { duration: 400 }));
  }, [isFaint, opacity]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View
      style={[styles.watermark, aboveCounter, fading]}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <RazudeWatermark width={90} height={27} color={ink.text} />
    </Animated.View>
  );
}

type RazudeWatermarkProps = { width?: number; height?: number; color: string };

/** The product's name with the R of its logo. */
function RazudeWatermark({ width = 120, height = 36, color }: RazudeWatermarkProps) {
  return (
    <Svg width={width} height={height} viewBox="0 0 120 36" fill="none">
      <Path
        d="M6 29V6h9a7 7 0 0 1 0 14h-4M13.5 20l9 9"
        stroke={color}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={6} cy={29} r={1.5} fill={color} />
      <Circle cx={6} cy={6} r={1.5} fill={color} />
      <Circle cx={11} cy={20} r={1.5} fill={color} />
      <Circle cx={22.5} cy={29} r={2.5} fill={color} />
      <Text
        x={33}
        y={27}
        fill={color}
        fontSize={26}
        fontWeight="600"
        fontFamily="PlusJakartaSans-SemiBold, sans-serif"
      >
        azude
      </Text>
    </Svg>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: Radius.card },
  field: {
    borderWidth: 1,
    borderTopLeftRadius: Radius.card,
    borderTopRightRadius: Radius.card,
  },
  tools: {
    borderWidth: 1,
    borderTopWidth: 0,
    borderBottomLeftRadius: Radius.card,
    borderBottomRightRadius: Radius.card,
  },
  alone: { borderBottomLeftRadius: Radius.card, borderBottomRightRadius: Radius.card },
  counter: {
    position: 'absolute',
    right: Spacing.md,
    bottom: Spacing.sm,
    pointerEvents: 'none',
  },
  count: { fontVariant: ['tabular-nums'] },
  watermark: {
    position: 'absolute',
    right: Spacing.md,
    pointerEvents: 'none',
  },
});
