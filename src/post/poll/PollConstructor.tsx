/*
 * Draws the sheet in which a new poll is typed, without holding the poll itself. The form comes
 * down from the caller through FormSheet to the fields, and each edit travels back up through
 * `change` as a partial form, so what the user sees is what the caller has stored. Only the open
 * state of the date picker lives here. Whether the poll can be submitted is decided by toNewPoll,
 * and whether closing would lose anything by isBlankPoll.
 */
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  isBlankPoll,
  MAX_ANSWERS,
  MIN_ANSWERS,
  type PollForm,
  toNewPoll,
} from '@/drafts/media/pollForm';
import { FormSheet } from '@/ui/form/FormSheet';
import { Labelled } from '@/ui/form/Labelled';
import { LabelledField } from '@/ui/form/LabelledField';
import { formatDate } from '@/ui/format/formatDate';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { pickerToDatePart } from '@/ui/format/scheduleDates';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { IconButton } from '@/ui/kit/IconButton';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

type Props = {
  /** The sheet is open while there is one. */
  form: PollForm | undefined;
  /**
   * Each call here carries a single edited field, so the caller has to lay it over the form it
   * holds; replacing the form with it would lose the other fields.
   */
  change: (changes: Partial<PollForm>) => void;
  onClose: () => void;
  /** Creates the poll. If this fails, the sheet keeps what was typed. */
  onSubmit: (form: PollForm) => Promise<unknown>;
};

/** The form of a new poll. */
export function PollConstructor({ form, change, onClose, onSubmit }: Props) {
  // Without a form the submit button is disabled as well, since `!form` is checked before
  // toNewPoll gets to see it. A form that toNewPoll turns down can still be typed in, only not
  // submitted.
  return (
    <FormSheet
      value={form}
      onClose={onClose}
      title={() => 'Создать опрос'}
      submit="Добавить опрос"
      canCancel
      disabled={!form || !toNewPoll(form)}
      isChanged={form && !isBlankPoll(form)}
      onSubmit={onSubmit}
    >
      {(shown, isBusy) => <Fields form={shown} isBusy={isBusy} change={change} />}
    </FormSheet>
  );
}

type FieldsProps = {
  form: PollForm;
  /**
   * Comes from FormSheet. While it is true the text inputs can't be edited, the remove buttons are
   * gone, and the rows and links are disabled.
   */
  isBusy: boolean;
  change: (changes: Partial<PollForm>) => void;
};

function Fields({ form, isBusy, change }: FieldsProps) {
  // The answers are never changed in place: each edit builds a new array from the one of this
  // render. Removing index 1 of ['a', 'b', 'c'] gives ['a', 'c'], and the second row, which keeps
  // its key, simply shows 'c' because its text comes from the form. The remove buttons need more
  // than MIN_ANSWERS rows and the add button fewer than MAX_ANSWERS, so the buttons can't take the
  // list past either bound.
  const { question, answers, isAnonymous, isMultiple } = form;
  return (
    <>
      <LabelledField
        label="Вопрос"
        value={question}
        onChangeText={(typed) => change({ question: typed })}
        placeholder="Введите вопрос"
        autoCapitalize="sentences"
        autoCorrect
        max={256}
        editable={!isBusy}
        nested={false}
      />
      <Labelled label={`Варианты ответа (${answers.length}/${MAX_ANSWERS})`}>
        {answers.map((answer, index) => (
          <Answer
            // biome-ignore lint/suspicious/noArrayIndexKey: answers can be equal, only the index is unique.
            key={index}
            number={index + 1}
            text={answer}
            editable={!isBusy}
            onChange={(text) =>
              change({ answers: answers.map((each, at) => (at === index ? text : each)) })
            }
            onRemove={
              answers.length > MIN_ANSWERS && !isBusy
                ? () => change({ answers: answers.filter((_, at) => at !== index) })
                : undefined
            }
          />
        ))}
        {answers.length < MAX_ANSWERS && (
          <AppPress
            onPress={() => change({ answers: [...answers, ''] })}
            disabled={isBusy}
            accessibilityLabel="Добавить вариант"
            style={styles.add}
          >
            <AppIcon icon={Plus} tone="accent" />
            <AppText weight="medium" tone="accent">
              Добавить вариант
            </AppText>
          </AppPress>
        )}
      </Labelled>
      <View>
        <CheckRow
          label="Анонимный"
          checked={isAnonymous}
          disabled={isBusy}
          onToggle={() => change({ isAnonymous: !isAnonymous })}
        />
        <CheckRow
          label="Мультивыбор"
          checked={isMultiple}
          disabled={isBusy}
          onToggle={() => change({ isMultiple: !isMultiple })}
        />
        <LastDay day={form.lastDay} disabled={isBusy} onChange={(lastDay) => change({ lastDay })} />
      </View>
    </>
  );
}

type AnswerProps = {
  number: number;
  text: string;
  editable: boolean;
  onChange: (text: string) => void;
  /**
   * Left out when the row has to stay, at the minimum number of answers or while the sheet is
   * busy; the button is then not drawn.
   */
  onRemove?: () => void;
};

function Answer({ number, text, editable, onChange, onRemove }: AnswerProps) {
  // The text is sanitized on each change, before it reaches the form, so the input shows the
  // sanitized text at once.
  return (
    <View style={styles.answer}>
      <AppInput
        value={text}
        onChangeText={(typed) => onChange(sanitizeText(typed))}
        placeholder={`Вариант ${number}`}
        autoCapitalize="sentences"
        autoCorrect
        maxLength={40}
        editable={editable}
        style={styles.fill}
      />
      {onRemove && (
        <IconButton icon={X} tone="sub" label={`Убрать вариант ${number}`} onPress={onRemove} />
      )}
    </View>
  );
}

type LastDayProps = {
  /**
   * A calendar date without a time, to which a time can be appended as `T00:00`; null while the
   * poll has no end date.
   */
  day: string | null;
  disabled: boolean;
  onChange: (day: string | null) => void;
};

function LastDay({ day, disabled, onChange }: LastDayProps) {
  const now = useNow();
  const [isPicking, setIsPicking] = useState(false);
  // One source for the spoken and the visible form of the date, so that the label for screen
  // readers and the text can't name different days.
  const write = (form: 'day' | 'dd.MM.yyyy') =>
    day ? formatDate(`${day}T00:00`, form, now) : 'Не задано';
  // The picker starts at local noon of the stored day. A bare date such as '2030-05-05' would be
  // parsed as midnight in UTC, which is still May 4 west of Greenwich.
  return (
    <>
      <AppPress
        onPress={() => setIsPicking(true)}
        disabled={disabled}
        accessibilityLabel={`Дата завершения: ${write('day')}`}
        style={styles.day}
      >
        <AppText tone="sub">Дата завершения</AppText>
        <AppText>{write('dd.MM.yyyy')}</AppText>
      </AppPress>
      {day && <AppLink title="Убрать дату" disabled={disabled} onPress={() => onChange(null)} />}
      {isPicking && (
        <StableDateTimePicker
          value={day ? new Date(`${day}T12:00`) : now}
          mode="date"
          minimumDate={now}
          onChange={(_event, picked) => {
            // Closes the picker on whatever event it reports. When it is dismissed without a date,
            // `picked` is missing and the stored day stays.
            setIsPicking(false);
            if (picked) onChange(pickerToDatePart(picked));
          }}
        />
      )}
    </>
  );
}

/**
 * `minWidth: 0` lets the answer input shrink beside its remove button. In the date row the value
 * wraps below its label when both don't fit on one line.
 */
const styles = StyleSheet.create({
  answer: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  fill: { flex: 1, minWidth: 0 },
  add: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: Spacing.sm,
    minHeight: 44,
  },
  day: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'space-between',
    columnGap: Spacing.md,
    minHeight: 48,
    paddingVertical: Spacing.sm,
  },
});
