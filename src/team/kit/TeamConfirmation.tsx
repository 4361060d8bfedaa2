import { use } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import { TeamPrivacyContext } from '@/team/data/useTeamPrivacy';
import { Overlay, Spacing } from '@/ui/tokens';
import { TeamDialogAction, TeamDialogCard } from './TeamDialogCard';

/** A question before an action, and the action itself. */
export type TeamConfirmAction = {
  title: string;
  message: string;
  confirmLabel: string;
  destructive?: boolean;
  run: () => Promise<unknown>;
};

type Props = {
  /** Without one nothing is shown. */
  action: TeamConfirmAction | null | undefined;
  busy: boolean;
  error: string | null;
  onCancel: () => void;
  /** The caller runs `action.run`, as a rule in its `useTeamTask`. */
  onConfirm: () => void;
  confirmDisabled?: boolean;
};

/** The question before an action of a team. While the team's data is hidden it is hidden too, and comes back with it. */
export function TeamConfirmation({
  action,
  busy,
  error,
  onCancel,
  onConfirm,
  confirmDisabled = false,
}: Props) {
  const insets = useSafeAreaInsets();
  const mayBeShown = use(TeamPrivacyContext);
  if (!action || !mayBeShown) return null;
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
        <TeamDialogCard title={action.title} message={action.message} error={error}>
          <TeamDialogAction title="Отмена" onPress={onCancel} disabled={busy} />
          <TeamDialogAction
            title={action.confirmLabel}
            onPress={onConfirm}
            tone={action.destructive ? 'danger' : 'accent'}
            disabled={busy || confirmDisabled}
            loading={busy}
          />
        </TeamDialogCard>
      </ScrollView>
    </ModalWindow>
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
});
