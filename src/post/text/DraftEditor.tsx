import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { POST_TEXT_MAX } from '@/records/posts/postFields';
import type { AICustomButton } from '@/records/settings/settings';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { TemplateSheet } from '../templates/TemplateSheet';
import { AIToolbar } from './AIToolbar';
import type { DraftText } from './createDraftText';
import { PostTextInput } from './PostTextInput';
import { RazudeWatermark } from './RazudeWatermark';
import { useDraftTextValue } from './useDraftTextValue';
import { type TextMedia, useTextTools } from './useTextTools';

type Props = {
  text: DraftText;
  /** The community that the post is for; its hashtags are the ones to add. */
  groupId: string | null;
  /** A longer text is marked, never cut. */
  maxLength?: number;
  /** Off for a post that can only be read: no tools then. */
  editable?: boolean;
  /** Whether this garage offers AI at all. */
  aiAvailable?: boolean;
  customButtons?: AICustomButton[];
  /** The post's, which a template with attachments replaces. */
  media?: TextMedia;
  onCreateTemplate?: () => void;
};

/** Where a post's text is written, with its tools. Give it a `key` that changes with the post. */
export function DraftEditor({
  text,
  groupId,
  maxLength = POST_TEXT_MAX,
  editable = true,
  aiAvailable,
  customButtons,
  media,
  onCreateTemplate,
}: Props) {
  const { colors, ink } = useAppTheme();
  const [isChoosing, setIsChoosing] = useState(false);
  const [isFocused, setIsFocused] = useState(false);
  const tools = useTextTools(text, groupId, media);
  const hasText = useDraftTextValue(text, (latest) => latest !== '');
  const isBlank = useDraftTextValue(text, (latest) => !latest.trim());
  const isTooLong = useDraftTextValue(text, (latest) => latest.length > maxLength);

  let frame = isFocused ? colors.accent : colors.border;
  if (isTooLong) frame = colors.err;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <View style={[styles.field, !editable && styles.alone, { borderColor: frame }]}>
        <Watermark isFaint={!hasText} />
        <PostTextInput
          text={text}
          editable={editable && !tools.isAiRunning}
          onFocusChange={setIsFocused}
        />
        <Counter text={text} maxLength={maxLength} color={isTooLong ? ink.err : ink.sub} />
      </View>
      {editable && (
        <AIToolbar
          onAction={tools.press}
          onRevert={tools.revert}
          onClear={tools.clear}
          onTemplates={() => setIsChoosing(true)}
          loading={tools.isAiRunning}
          canUse={!isBlank && !tools.isAiRunning}
          hasOriginal={tools.canRevert}
          hasText={hasText}
          error={tools.aiError}
          aiAvailable={aiAvailable}
          customButtons={customButtons}
          showSpinner
          style={[styles.tools, { borderColor: colors.border }]}
        />
      )}
      <TemplateSheet
        isOpen={isChoosing}
        onClose={() => setIsChoosing(false)}
        onPick={tools.putTemplate}
        onCreate={onCreateTemplate}
      />
    </View>
  );
}

type CounterProps = { text: DraftText; maxLength: number; color: string };

function Counter({ text, maxLength, color }: CounterProps) {
  const length = useDraftTextValue(text, (latest) => latest.length);
  return (
    <AppText
      variant="tiny"
      style={[styles.counter, { color }]}
    >{`${length} / ${maxLength}`}</AppText>
  );
}

function Watermark({ isFaint }: { isFaint: boolean }) {
  const { ink } = useAppTheme();
  const opacity = useSharedValue(0.06);
  useEffect(() => {
    opacity.set(withTiming(isFaint ? 0.06 : 0.15, { duration: 400 }));
  }, [isFaint, opacity]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View
      style={[styles.watermark, fading]}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <RazudeWatermark width={90} height={27} color={ink.text} />
    </Animated.View>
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
    fontVariant: ['tabular-nums'],
    pointerEvents: 'none',
  },
  watermark: {
    position: 'absolute',
    right: Spacing.md,
    bottom: Spacing.xl,
    pointerEvents: 'none',
  },
});
