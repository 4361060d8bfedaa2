import type { LucideIcon } from 'lucide-react-native';
import Anchor from 'lucide-react-native/icons/anchor';
import AtSign from 'lucide-react-native/icons/at-sign';
import CaseLower from 'lucide-react-native/icons/case-lower';
import Eraser from 'lucide-react-native/icons/eraser';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Hash from 'lucide-react-native/icons/hash';
import Layers from 'lucide-react-native/icons/layers';
import List from 'lucide-react-native/icons/list';
import Pilcrow from 'lucide-react-native/icons/pilcrow';
import Replace from 'lucide-react-native/icons/replace';
import Scissors from 'lucide-react-native/icons/scissors';
import Search from 'lucide-react-native/icons/search';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Type from 'lucide-react-native/icons/type';
import Undo from 'lucide-react-native/icons/undo-2';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { useFontScale } from '@/platform/screen/fontScale';
import type { AICustomButton } from '@/records/settings/settings';
import {
  DEFAULT_APPEARANCE,
  type PresetButton,
  visibleCustomButtons,
  visiblePresets,
} from '@/text/tools/presetButtons';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconSize, Spacing } from '@/ui/tokens';
import { AI_NOT_CONFIGURED_HINT, isAiConfigured } from './isAiConfigured';
import { ToolChip } from './ToolChip';
import type { ToolAction } from './useTextTools';
import { VariableInsertButton } from './VariableInsertButton';

const presetIcons: Record<PresetButton['action'], LucideIcon> = {
  typograf: Type,
  hide_ai: EyeOff,
  clean: Eraser,
  paragraphs: Pilcrow,
  hook: Anchor,
  shout: CaseLower,
  list_markers: List,
  vk_mentions: AtSign,
  hashtags: Hash,
  replace: Replace,
  proofread: Search,
  short: Scissors,
};

type Props = {
  /** `prompt` is set for the user's own AI buttons ("custom"). */
  onAction: (action: ToolAction, prompt?: string) => void;
  onRevert: () => void;
  onClear: () => void;
  onTemplates: () => void;
  /** Without it no variables are offered. */
  onInsertVariable?: (token: string) => void;
  /** Offers the figures of this community's audience among the variables. */
  audienceOf?: string | null;
  /** An AI request is running. */
  loading: boolean;
  onStop: () => void;
  canUse: boolean;
  /** There is something to revert to. */
  hasOriginal: boolean;
  hasText: boolean;
  error?: string | null;
  /** Replace those from the user's settings. */
  customButtons?: AICustomButton[];
  /** False where this garage has no AI. */
  aiAvailable?: boolean;
};

/** The toolbar under a post's text. `useTextTools` does the work. */
export function AIToolbar({
  onAction,
  onRevert,
  onClear,
  onTemplates,
  onInsertVariable,
  audienceOf,
  loading,
  onStop,
  canUse,
  hasOriginal,
  hasText,
  error,
  customButtons,
  aiAvailable = true,
}: Props) {
  const { ink } = useAppTheme();
  const { data: settings } = useSettings({ snapshot: true });
  const showLabel = settings?.editor_buttons_show_label ?? DEFAULT_APPEARANCE.showLabel;
  const showIcon = settings?.editor_buttons_show_icon ?? DEFAULT_APPEARANCE.showIcon;
  const hasAi = aiAvailable && isAiConfigured(settings);
  const presets = visiblePresets(settings?.ai_hidden_presets);

  return (
    <View style={styles.bar}>
      <Chips>
        {presets
          .filter(({ kind }) => kind === 'script' || hasAi)
          .map(({ action, kind, label }) => (
            <ToolChip
              key={action}
              label={label}
              variant={kind}
              icon={showIcon ? presetIcons[action] : undefined}
              showLabel={showLabel}
              disabled={!canUse}
              onPress={() => onAction(action)}
            />
          ))}
        {aiAvailable && settings && !hasAi && (
          <ToolChip
            label="ИИ не подключён"
            variant="hint"
            onPress={() => toast.info(AI_NOT_CONFIGURED_HINT)}
          />
        )}
        <ToolChip
          label="Шаблоны"
          variant="script"
          icon={showIcon ? Layers : undefined}
          showLabel={showLabel}
          onPress={onTemplates}
        />
        {onInsertVariable && (
          <VariableInsertButton
            onInsert={onInsertVariable}
            groupId={audienceOf}
            showIcon={showIcon}
            showLabel={showLabel}
          />
        )}
        {aiAvailable &&
          visibleCustomButtons(customButtons ?? settings?.ai_custom_buttons).map(
            ({ label, prompt }) => (
              <ToolChip
                key={`${label}:${prompt}`}
                label={label}
                variant="custom"
                icon={showIcon ? Sparkles : undefined}
                disabled={loading}
                onPress={() => onAction('custom', prompt)}
              />
            ),
          )}
        {hasOriginal && !loading && (
          <ToolChip
            label="Вернуть"
            variant="revert"
            icon={showIcon ? Undo : undefined}
            iconSize={IconSize.sm}
            showLabel={showLabel}
            onPress={onRevert}
          />
        )}
        {hasText && !loading && (
          <ToolChip
            label="Очистить"
            variant="clear"
            icon={showIcon ? X : undefined}
            iconSize={IconSize.sm}
            showLabel={showLabel}
            onPress={onClear}
          />
        )}
      </Chips>
      {loading && (
        <View style={styles.progress} accessibilityLiveRegion="polite">
          <ActivityIndicator size="small" color={ink.accent} />
          <AppText tone="sub" style={styles.message}>
            AI обрабатывает…
          </AppText>
          <AppLink title="Не ждать" onPress={onStop} />
        </View>
      )}
      {error ? (
        <AppText tone="err" accessibilityRole="alert" style={styles.message}>
          {error}
        </AppText>
      ) : null}
    </View>
  );
}

/** On small phones and with large letters they share one line, so that the photo button below stays in sight. */
function Chips({ children }: { children: ReactNode }) {
  const { width, height } = useWindowDimensions();
  const fontScale = useFontScale();
  const isCramped = height < 700 || width / fontScale < 300;
  if (!isCramped) return <View style={styles.chips}>{children}</View>;
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.wide}
      contentContainerStyle={styles.line}
    >
      {children}
    </ScrollView>
  );
}

const PADDING = Spacing.sm + 2;

const styles = StyleSheet.create({
  bar: { padding: PADDING, gap: Spacing.sm },
  wide: { marginHorizontal: -PADDING },
  line: { gap: 6, paddingHorizontal: PADDING },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  progress: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  message: { lineHeight: 18 },
});
