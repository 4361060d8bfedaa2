import { use } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { TeamPrivacyContext } from '@/team/data/useTeamPrivacy';
import type { Tone } from '@/ui/colors/ink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useIsNarrow } from '@/ui/layout/useIsNarrow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Overlay, Radius, Spacing } from '@/ui/tokens';

/** A question before an action, and the action itself. */
export type TeamConfirmAction = {
  title: string;
  message: string;
  confirmLabel: string;
  destructive?: boolean;
  /** What has failed then, as for `tellError`. */
  failure: string;
  run: () => Promise<unknown>;
};

type Props = {
  /** Without one nothing is shown. */
  action: TeamConfirmAction | null;
  busy: boolean;
  error: string | null;
  onCancel: () => void;
  /** The caller runs `action.run`. */
  onConfirm: () => void;
};

/** The question before an action of a team. While the team's data is hidden it is hidden too, and comes back with it. */
export function TeamConfirmation({ action, busy, error, onCancel, onConfirm }: Props) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const isStacked = useIsStacked();
  const mayBeShown = use(TeamPrivacyContext);
  if (!action || !mayBeShown) return null;
  const { title, message, confirmLabel, destructive } = action;
  return (
    <ModalWindow
      transparent
      animationType="fade"
      onRequestClose={() => {
        if (!busy) onCancel();
      }}
    >
      <ScrollView
        accessibilityViewIsModal
        keyboardShouldPersistTaps="handled"
        style={styles.backdrop}
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + Spacing.xl, paddingBottom: insets.bottom + Spacing.xl },
        ]}
      >
        <View style={[styles.card, { backgroundColor: colors.g1 }]}>
          <View style={styles.texts}>
            <AppText variant="heading" accessibilityRole="header" centred>
              {title}
            </AppText>
            <AppText tone="sub" centred={!message.includes('\n')} style={styles.message}>
              {message}
            </AppText>
            {error && (
              <AppText tone="err" accessibilityLiveRegion="polite" centred>
                {error}
              </AppText>
            )}
          </View>
          <View style={!isStacked && styles.actions}>
            <TeamDialogAction title="Отмена" tone="text" onPress={onCancel} disabled={busy} />
            <View style={{ width: StyleSheet.hairlineWidth, backgroundColor: colors.sep }} />
            <TeamDialogAction
              title={confirmLabel}
              tone={destructive ? 'err' : 'accent'}
              onPress={onConfirm}
              disabled={busy}
              loading={busy}
            />
          </View>
        </View>
      </ScrollView>
    </ModalWindow>
  );
}

/** With large letters the answers stand one below the other, or their words would break. */
const useIsStacked = () => useIsNarrow(260);

type TeamDialogActionProps = {
  title: string;
  tone: Tone;
  onPress: () => void;
  disabled: boolean;
  loading?: boolean;
};

function TeamDialogAction({
  title,
  tone,
  onPress,
  disabled,
  loading = false,
}: TeamDialogActionProps) {
  const { colors, ink } = useAppTheme();
  const isStacked = useIsStacked();
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      busy={loading}
      ownLook
      hitSlop={0}
      accessibilityLabel={title}
      style={({ pressed }) => [
        styles.action,
        !isStacked && styles.half,
        { borderColor: colors.sep },
        pressed && styles.pressed,
      ]}
    >
      <AppText weight="medium" tone={disabled ? 'dim' : tone} style={styles.label}>
        {title}
      </AppText>
      {loading && <ActivityIndicator size="small" color={ink.dim} />}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: Overlay.backdrop },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: Spacing.xl,
  },
  card: {
    width: '100%',
    maxWidth: Layout.modalMaxWidth,
    borderRadius: Radius.lg,
    overflow: 'hidden',
  },
  texts: { padding: Spacing.xl, gap: Spacing.md },
  message: { lineHeight: 20 },
  actions: { flexDirection: 'row' },
  half: { flex: 1 },
  action: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  label: { flexShrink: 1, textAlign: 'center' },
  pressed: { opacity: 0.7 },
});
