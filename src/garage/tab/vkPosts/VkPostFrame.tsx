/*
 * Lays out the editor page for a post that waits in VK, and its text field. `VkPostFrame` covers
 * its parent, with a bar for going back and for the status above a scrolling area that holds the
 * children. `VkPostText` is a controlled input: the parent owns the text and gets each change back
 * through `onChange`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { StatusBadge } from '@/post/card/StatusBadge';
import { EditorScrollView } from '@/post/frame/EditorScrollView';
import { POST_TEXT_MAX } from '@/records/posts/postFields';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Layout, Spacing } from '@/ui/tokens';

type FrameProps = {
  status: 'vk_postponed' | 'vk_suggested';
  label?: string;
  onBack: () => void;
  children: ReactNode;
};

/** The page on which a post that waits in VK is edited. */
export function VkPostFrame({ status, label, onBack, children }: FrameProps) {
  const { colors } = useAppTheme();
  // The insets are applied in two places: the top one pads the whole page, the bottom one pads the
  // scrolled content, so the last child can be scrolled clear of the screen's edge.
  const { top, bottom } = useScreenInsets();
  return (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg, paddingTop: top }]}>
      <View style={styles.bar}>
        <BackButton onPress={onBack} />
        <View style={styles.status}>
          <StatusBadge status={status} label={label} />
        </View>
      </View>
      <EditorScrollView
        contentContainerStyle={[styles.content, { paddingBottom: Spacing.lg + bottom }]}
      >
        {children}
      </EditorScrollView>
    </View>
  );
}

type TextProps = {
  value: string;
  placeholder: string;
  editable: boolean;
  onChange: (text: string) => void;
};

/**
 * Text passes through `sanitizeText` before it reaches the parent, so the parent's state holds the
 * sanitized form. Length is not cut: above `POST_TEXT_MAX` a red counter appears and typing goes
 * on, so refusing a text that is too long is up to the caller.
 */
export function VkPostText({ value, placeholder, editable, onChange }: TextProps) {
  return (
    <View>
      <AppInput
        value={value}
        onChangeText={(typed) => onChange(sanitizeText(typed))}
        placeholder={placeholder}
        accessibilityLabel="Текст поста"
        editable={editable}
        multiline
        autoCapitalize="sentences"
        autoCorrect
        style={styles.text}
      />
      {value.length > POST_TEXT_MAX && (
        <AppText variant="tiny" tone="err">{`${value.length} / ${POST_TEXT_MAX}`}</AppText>
      )}
    </View>
  );
}

/**
 * In `content` the specific `paddingTop: 0` wins over `padding`, as does the `paddingBottom` that
 * `VkPostFrame` adds.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  status: { flexShrink: 1 },
  content: { gap: Spacing.md, padding: Layout.horizontalPadding, paddingTop: 0 },
  text: { minHeight: 160 },
});
