/*
 * Lets the user fill in a report's act and submit the report. `useActForm` holds the typed values
 * and sends the changed ones, and `saveAndSubmit` runs that save quietly before it submits. The
 * fields and both buttons take their state from the form's `saving`, from the running mutation and
 * from the submission's status, so they lock together. Once a report is submitted the form is no
 * longer drawn, and edits that were never saved are handed back to the user as text.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { getChangedFields } from '@/core/getChangedFields';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import { useRecordForm } from '@/drafts/useRecordForm';
import { OrdExternalLinks } from '@/post/ads/OrdExternalLinks';
import { isKnownReport, type OrdReport, type OrdReportUpdate } from '@/records/ord';
import { isChanged } from '@/ui/form/createRecordForm';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { FontFamily, Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { useOrdSubmission, useSubmitOrdReport, useUpdateOrdReport } from './ordReports';
import { getEndDate, isOrdPeriodOver, ordReportExplanation } from './ordReportTexts';

/** What an expanded report shows: its act to fill in, and the button that submits it. */
export function OrdReportDetails({ report }: { report: OrdReport }) {
  const { id, status, erid } = report;
  const form = useActForm(report);
  const submission = useOrdSubmission(id);
  const { mutateAsync: submit, isPending } = useSubmitOrdReport();
  // The mutation alone isn't enough: the status kept under the report's id can show a submission
  // that this component didn't start. A save with the user's own button ("aloud") isn't counted,
  // so typing can go on during it.
  const isBusy = isPending || submission !== undefined || form.saving === 'quietly';
  const today = useToday();
  // The date decides for drafts only; any other status opens the button at once. A draft that ends
  // on 2026-03-10 can be submitted from 1 April.
  const isOver = status !== 'draft' || isOrdPeriodOver(getEndDate(report), today);

  // The submit request carries only the id, so the act must be saved first. The store is read anew
  // after the save because `form.isChanged` still has the value of the render in which the button
  // was pressed. A failed submission is swallowed here, as the mutation's `onError` has already
  // shown it.
  async function saveAndSubmit() {
    await form.save({ isQuiet: true });
    // Otherwise the registry would get the act without what was typed. The form has told why it isn't saved.
    if (!isChanged(form.store.getState())) await submit(id).catch(() => {});
  }

  return (
    <View style={styles.details}>
      {erid && (
        <AppText variant="note" selectable style={styles.erid}>
          {`erid: ${erid}`}
        </AppText>
      )}
      <AppText tone="sub">{ordReportExplanation(report)}</AppText>
      <OrdExternalLinks vkPostId={report.vk_post_id} />
      {status !== 'submitted' && (
        <>
          {!report.is_self_promotion && <ActFields form={form} isBusy={isBusy} />}
          {isKnownReport(report) && (
            <AppButton
              title="Подать сейчас"
              // The save that runs would count as unfinished, and nothing would be submitted.
              disabled={!isOver || form.saving === 'aloud'}
              loading={isBusy}
              onPress={() => void saveAndSubmit()}
            />
          )}
          {!isOver && <Note text="Период размещения не завершён" />}
          {submission === 'checking' && <Note text="Связь прервалась, узнаём, подан ли отчёт" />}
        </>
      )}
    </View>
  );
}

type ActForm = ReturnType<typeof useActForm>;

/**
 * The save button isn't disabled during its own save even if no field differs any more, so that it
 * can show the progress.
 */
function ActFields({ form, isBusy }: { form: ActForm; isBusy: boolean }) {
  const { value, change, save, saving } = form;
  return (
    <>
      <LabelledField
        label="Номер акта (чек Мой налог)"
        value={value.act_number}
        onChangeText={(act_number) => change({ act_number })}
        editable={!isBusy}
        placeholder="Номер чека"
        max={255}
      />
      <LabelledField
        label="Сумма, ₽"
        value={value.amount}
        onChangeText={(amount) => change({ amount })}
        editable={!isBusy}
        placeholder="1000.00"
        inputMode="decimal"
        max={30}
      />
      <AppButton
        title="Сохранить"
        variant="secondary"
        disabled={isBusy || (!form.isChanged && saving === 'no')}
        loading={saving === 'aloud'}
        onPress={() => void save()}
      />
    </>
  );
}

/** The act's number and amount as typed. They stay on the device until they are saved. */
function useActForm(report: OrdReport) {
  const { mutateAsync: update } = useUpdateOrdReport();
  const form = useRecordForm(toActFields(report), {
    save: async (value) => {
      // Only fields that differ from the report are sent, so an untouched one can't overwrite a
      // newer value on the service. Texts are trimmed, and an empty one clears the field: changing
      // "1000.00" to " " sends `{ amount: null }`.
      const changed = Object.entries(getChangedFields(value, toActFields(report)));
      if (changed.length === 0) return value;
      const patch: OrdReportUpdate = Object.fromEntries(
        changed.map(([name, text]) => [name, text.trim() || null]),
      );
      // The form gets back the values from the service's reply, not the typed ones.
      return toActFields(await update({ id: report.id, patch }));
    },
    name: 'Акт',
    draft: { kind: 'ord_report', id: report.id },
  });

  const { isChanged: isUnsaved, isSaving } = form;
  const isSubmitted = report.status === 'submitted';
  // An effect event sees the latest form and report, so the effect below needn't run again at each
  // typed letter.
  const giveBack = useEffectEvent(() => {
    const typed = Object.values(getChangedFields(form.value, toActFields(report)));
    form.discard();
    void copyTextOfDeletedRecord('Отчёт уже подан, без ваших правок', typed.join('\n'), 'заметку');
  });
  // A save still on its way is waited for: when `isSaving` falls, the effect runs again and gives
  // back only what is still unsaved.
  useEffect(() => {
    // Another device or the service itself has submitted the report: nothing can be saved any more.
    if (isSubmitted && isUnsaved && !isSaving) giveBack();
  }, [isSubmitted, isUnsaved, isSaving]);
  return form;
}

/**
 * Null becomes an empty text for the inputs. The same mapping is the base of each comparison, so
 * an empty field over a null value counts as unchanged.
 */
const toActFields = ({ act_number, amount }: OrdReport) => ({
  act_number: act_number ?? '',
  amount: amount ?? '',
});

const Note = ({ text }: { text: string }) => (
  <AppText variant="note" tone="sub" aria-live="polite" style={styles.note}>
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  details: { gap: Spacing.md },
  erid: { fontFamily: FontFamily.mono },
  note: { textAlign: 'center' },
});
