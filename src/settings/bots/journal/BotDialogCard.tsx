/*
 * Draws one bot conversation as a settings card. The kind of the outcome picks an icon and a tone
 * from a fixed table, and that tone colours both the icon and the label, while the words of the
 * label come with the dialog. The card keeps no state and loads nothing: it follows from its prop
 * and from the current day, which the date format takes.
 */
import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleQuestion from 'lucide-react-native/icons/circle-question-mark';
import CircleUser from 'lucide-react-native/icons/circle-user-round';
import Clock from 'lucide-react-native/icons/clock';
import FileText from 'lucide-react-native/icons/file-text';
import { StyleSheet, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import type { BotJournalDialog, BotJournalOutcome } from './botJournal';

/**
 * Typed as a Record over the kinds, so a kind added to OUTCOME_KINDS does not compile until it has
 * a look here.
 */
const looks: Record<BotJournalOutcome['kind'], { icon: LucideIcon; tone: Tone }> = {
  draft: { icon: FileText, tone: 'ok' },
  lead: { icon: CircleCheck, tone: 'ok' },
  abandoned: { icon: Clock, tone: 'warn' },
  operator: { icon: CircleUser, tone: 'accent' },
  in_progress: { icon: Clock, tone: 'sub' },
  other: { icon: CircleQuestion, tone: 'sub' },
};

/** One conversation: who, when, which buttons, and how it ended. */
export function BotDialogCard({ dialog }: { dialog: BotJournalDialog }) {
  const { name, peer_id, started_at, steps, outcome } = dialog;
  // There is no fallback for a missing row: readBotJournal has already turned an unknown kind into
  // 'other'.
  const { icon, tone } = looks[outcome.kind];
  const today = useToday();
  // A name that is null or blank gives way to the number, so peer_id 7 without a name reads "id7".
  return (
    <SettingsCard style={styles.card}>
      <AppText variant="note" tone="sub">
        {formatDate(started_at, 'd MMM, HH:mm', today)}
      </AppText>
      <AppText variant="row" weight="medium">
        {name?.trim() || `id${peer_id}`}
      </AppText>
      {steps.length > 0 && <AppText>{steps.map(({ label }) => label).join(' → ')}</AppText>}
      <View style={styles.outcome}>
        <AppIcon icon={icon} tone={tone} />
        <AppText tone={tone} style={styles.label}>
          {outcome.label}
        </AppText>
      </View>
    </SettingsCard>
  );
}

/**
 * The label may shrink, so a long one wraps beside the icon instead of running past the edge of
 * the card.
 */
const styles = StyleSheet.create({
  card: { gap: Spacing.xs },
  outcome: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  label: { flexShrink: 1 },
});
