import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import {
  defaultFutureLocal,
  pickerToDatePart,
  pickerToTimePart,
} from '@/garage/data/scheduleDates';
import { formatDateLabel } from '@/garage/tab/dateLabels';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';
import StableDateTimePicker from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';

const SCHEDULE_EXAMPLES = `26.02 в 15:44
01.03.26-31.03.26 в 10:00
от 7.03.26 каждый пт в 16:44 до 24.04.26
от 1.08 каждые 2 дня в 12:00 до 30.09`;

/** When the post goes out: at a moment, or as a series on many days. */
export function TimerOptions({ composer }: { composer: Composer }) {
  const { draft } = useStore(composer.store);
  const { timerEnabled } = draft;
  const switchTimer = () =>
    composer.change({
      timerEnabled: !timerEnabled,
      ...(!timerEnabled && defaultFutureLocal()),
    });
  return (
    <View>
      <CheckRow
        label="Таймер"
        checked={timerEnabled}
        onToggle={switchTimer}
        right={timerEnabled && <Moment composer={composer} />}
      />
      <Schedule composer={composer} />
    </View>
  );
}

function Moment({ composer: { store, change } }: { composer: Composer }) {
  const [picking, setPicking] = useState<'date' | 'time'>();
  const { dateStr, timeStr } = useStore(store, ({ draft }) => draft);
  const chosen = new Date(`${dateStr}T${timeStr}`);
  const moment = Number.isNaN(chosen.getTime()) ? new Date() : chosen;

  function pick(date: Date | undefined) {
    setPicking(undefined);
    if (!date) return;
    if (picking === 'date') change({ dateStr: pickerToDatePart(date) });
    else change({ timeStr: pickerToTimePart(date) });
  }

  return (
    <View style={styles.moment}>
      <Field label="Дата" value={formatDateLabel(moment)} onPress={() => setPicking('date')} />
      <Field label="Время" value={timeStr} onPress={() => setPicking('time')} />
      {picking && (
        <StableDateTimePicker
          key={picking}
          value={moment}
          mode={picking}
          minimumDate={picking === 'date' ? new Date() : undefined}
          is24Hour
          onChange={(_event, date) => pick(date)}
        />
      )}
    </View>
  );
}

type FieldProps = { label: string; value: string; onPress: () => void };

function Field({ label, value, onPress }: FieldProps) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={`${label}: ${value}`}
      style={({ pressed }) => [
        styles.field,
        { backgroundColor: colors.g2 },
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.value, { color: colors.text }]}>{value}</Text>
    </Pressable>
  );
}

function Schedule({ composer: { store, change } }: { composer: Composer }) {
  const { colors } = useAppTheme();
  const { draft, scheduleCreated, task } = useStore(store);
  const { scheduleEnabled, scheduleText, replacePrevious, editorOptions } = draft;
  const isLocked = scheduleCreated || task === 'saving';
  return (
    <>
      <CheckRow
        label="Расписание"
        topic="post_schedule"
        checked={scheduleEnabled}
        disabled={isLocked}
        onToggle={() => change({ scheduleEnabled: !scheduleEnabled })}
      />
      {scheduleEnabled && (
        <AppInput
          value={scheduleText}
          onChangeText={(typed) => change({ scheduleText: sanitizeText(typed) })}
          accessibilityLabel="Расписание публикаций"
          placeholder={SCHEDULE_EXAMPLES}
          multiline
          numberOfLines={4}
          editable={!isLocked}
          style={styles.schedule}
        />
      )}
      {scheduleCreated && (
        <Text style={[styles.note, { color: colors.sub }]}>Расписание сохранено</Text>
      )}
      {scheduleEnabled && !editorOptions.story.story_only && (
        <CheckRow
          label="На стене только последний пост серии"
          topic="post_replace_previous"
          checked={replacePrevious}
          disabled={isLocked}
          onToggle={() => change({ replacePrevious: !replacePrevious })}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  moment: { flexDirection: 'row', gap: Spacing.sm },
  field: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
  pressed: { opacity: 0.7 },
  value: { fontSize: FontSize.body, fontVariant: ['tabular-nums'] },
  schedule: { minHeight: 96, marginVertical: Spacing.sm },
  note: { fontSize: FontSize.md, paddingVertical: Spacing.sm },
});
