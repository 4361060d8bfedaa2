/*
 * Shows a rule's action as a pressable row. `rule` goes only into the accessibility label, because
 * the visible title is the same for all rules and wouldn't tell a listener which one it is.
 */
import type { RuleAction } from '@/records/settings/guard';
import { AppRow } from '@/ui/kit/AppRow';
import { actionSummary } from '../guardTexts';

type Props = { rule: string; action: RuleAction; disabled?: boolean; onPress: () => void };

/** Opens what happens when the rules above it are broken. */
export const ActionRow = ({ rule, action, ...row }: Props) => (
  <AppRow
    {...row}
    title="Что делать с нарушителем"
    titleLines={2}
    subtitle={actionSummary(action)}
    subtitleLines={3}
    accessibilityLabel={`Что делать с нарушителем, ${rule}, ${actionSummary(action)}`}
    hasChevron
  />
);
