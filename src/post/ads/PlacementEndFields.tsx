import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { serviceNow } from '@/records/serviceClock';
import { Labelled } from '@/ui/form/Labelled';
import {
  localToUTCISO,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import type { OptionProps } from '../options/OptionProps';
import { PickerField } from '../options/PickerField';
import { placementEndProblem } from './placementEnd';

const END_OF_DAY = '23:59';

/** When the service deletes the ad from VK. */
export function PlacementEndFields({ post, onChange }: Pick<OptionProps, 'post' | 'onChange'>) {
  const now = useNow();
  const { ord_delete_at: end, scheduled_at } = post;
  const date = toDatePart(end);
  const time = toTimePart(end) || END_OF_DAY;
  const start = new Date(localToUTCISO(date || pickerToDatePart(now), time));
  const problem = placementEndProblem(end, scheduled_at, now.getTime());

  function choose(...times: { date: string; time: string }[]) {
    const ends = times.map((each) => localToUTCISO(each.date, each.time));
    const findProblem = (next?: string) => placementEndProblem(next, scheduled_at, serviceNow());
    const fitting = ends.find((next) => !findProblem(next));
    if (fitting) onChange({ ord_delete_at: fitting });
    else toast.error(findProblem(ends.at(-1)) ?? '');
  }

  return (
    <Labelled label="Окончание размещения (необязательно)" gap={Spacing.xs}>
      <View style={styles.line}>
        <PickerField
          label="Дата окончания размещения"
          value={date}
          placeholder="Выбрать дату"
          mode="date"
          start={start}
          minimumDate={now}
          onPick={(picked) => {
            const day = pickerToDatePart(picked);
            // On an earlier day the chosen time can be too early.
            choose({ date: day, time }, { date: day, time: END_OF_DAY });
          }}
        />
        <PickerField
          label="Время окончания размещения"
          value={date && time}
          placeholder={END_OF_DAY}
          mode="time"
          start={start}
          disabled={!date}
          onPick={(picked) => choose({ date, time: pickerToTimePart(picked) })}
        />
        {date !== '' && (
          <IconButton
            icon={X}
            size="sm"
            tone="sub"
            label="Убрать окончание размещения"
            onPress={() => onChange({ ord_delete_at: null })}
          />
        )}
      </View>
      {date !== '' && (
        <AppText variant="note" tone={problem ? 'err' : 'sub'} accessibilityLiveRegion="polite">
          {problem ?? 'Пост будет автоматически удалён из VK в это время.'}
        </AppText>
      )}
    </Labelled>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
});
