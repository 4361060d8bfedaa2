/*
 * Shows the conversations that people had with the bot of one community. The setting in the form
 * decides whether the journal is asked for, and the reply has its own say on whether it is kept;
 * the list appears when neither says no. The query holds the data and its loading state, and the
 * screen adds one flag of its own, which tells a pull from a press of the button. Loading,
 * failure, a journal that is off and an empty journal each have their own block above the list.
 */
import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleQuestion from 'lucide-react-native/icons/circle-question-mark';
import CircleUser from 'lucide-react-native/icons/circle-user-round';
import Clock from 'lucide-react-native/icons/clock';
import FileText from 'lucide-react-native/icons/file-text';
import { useState } from 'react';
import { ActivityIndicator, RefreshControl, StyleSheet, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { formatDate } from '@/ui/format/formatDate';
import { AppButton } from '@/ui/kit/AppButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { SettingsSubScreen } from '../../SettingsSubScreen';
import { type BotJournalDialog, type BotJournalOutcome, useBotJournal } from './botJournal';

type Props = { groupId: string; onBack: () => void };

/** What people did with a community's bot. */
export function BotJournalScreen({ groupId, onBack }: Props) {
  const { settings } = useSettingsForm();
  // Settings that are not there yet count as off, so no request goes out before they are known.
  const isOn = settings?.secretary_bot_journal_enabled ?? false;
  const { data, error, isLoading, isFetching, refetch } = useBotJournal(groupId, isOn);
  const { ink } = useAppTheme();
  // True from a pull until its request ends. The pull spinner follows this flag and not
  // isFetching, otherwise a press of the button would also drop the pull spinner down.
  const [isPulled, setIsPulled] = useState(false);
  // Until a reply comes, its side counts as on. With false as the default, the notice that the
  // journal is off would flash during each first load.
  const isKept = isOn && (data?.enabled ?? true);
  // The query can still hold dialogs from before the journal was switched off, so they are dropped
  // here and not just left unrequested.
  const dialogs = isKept ? (data?.dialogs ?? []) : [];

  function pull() {
    setIsPulled(true);
    // The flag is cleared in finally, so a failed request does not leave the spinner turning.
    void refetch().finally(() => setIsPulled(false));
  }

  // At most one sign of loading answers each action: the first load shows the large spinner and
  // disables the button, a pull shows its own spinner, and a press shows the one in the button.
  // The empty notice needs data and no error, so a failed load is not taken for a bot nobody wrote
  // to. Dialogs from an earlier reply stay listed under the error card when a later request fails.
  return (
    <SettingsSubScreen
      title="Что делали люди"
      topic="secretary_journal"
      onBack={onBack}
      guard={false}
      refreshControl={
        isOn ? (
          <RefreshControl
            refreshing={isPulled}
            onRefresh={pull}
            colors={[ink.accent]}
            tintColor={ink.accent}
          />
        ) : undefined
      }
    >
      {isOn && !error && (
        <View style={styles.padded}>
          <AppButton
            title="Обновить разговоры"
            variant="secondary"
            loading={isFetching && !isLoading && !isPulled}
            disabled={isLoading}
            onPress={() => void refetch()}
          />
        </View>
      )}
      {isLoading && (
        <ActivityIndicator
          color={ink.accent}
          accessibilityLabel="Загрузка разговоров"
          style={styles.spinner}
        />
      )}
      {error && (
        <SettingsCard>
          <AppText tone="err" accessibilityRole="alert">
            Не удалось загрузить разговоры. Проверьте соединение и повторите.
          </AppText>
          <AppButton title="Повторить" loading={isFetching} onPress={() => void refetch()} />
        </SettingsCard>
      )}
      {!isKept && (
        <AppText tone="sub" style={styles.padded}>
          Журнал действий отключён.
        </AppText>
      )}
      {isKept && data && !error && dialogs.length === 0 && (
        <SettingsCard>
          <AppText tone="sub">
            Пока никто не писал боту — здесь появятся последние 50 разговоров. Тексты сообщений не
            сохраняются
          </AppText>
        </SettingsCard>
      )}
      {dialogs.map((dialog, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one person can begin two conversations in the same second.
        <BotDialogCard key={`${dialog.peer_id} ${dialog.started_at} ${index}`} dialog={dialog} />
      ))}
      <AppText variant="note" tone="sub" style={styles.padded}>
        Храним 30 дней, без текстов сообщений
      </AppText>
    </SettingsSubScreen>
  );
}

/**
 * The tone serves the icon and the label alike. A new kind in OUTCOME_KINDS needs a row here
 * before the code compiles.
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
function BotDialogCard({ dialog }: { dialog: BotJournalDialog }) {
  const { name, peer_id, started_at, steps, outcome } = dialog;
  // Safe to index without a check because readDialog maps kinds outside the list to 'other'.
  const { icon, tone } = looks[outcome.kind];
  const today = useToday();
  // A blank name falls back to the number: peer_id 7 gives "id7". Steps "Меню" and "Заказ" read
  // "Меню → Заказ", and a conversation without steps has no such line.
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
 * The label shrinks so that long text wraps within the row of the icon.
 */
const styles = StyleSheet.create({
  padded: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
  spinner: { marginVertical: Spacing.xl },
  card: { gap: Spacing.xs },
  outcome: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  label: { flexShrink: 1 },
});
