import type { ComponentProps } from 'react';
import { CheckRow } from '@/ui/kit/CheckRow';
import { NeighborsTimeline } from '../neighbors/NeighborsTimeline';
import { MomentFields } from './MomentFields';

type Props = ComponentProps<typeof MomentFields> & {
  isOn: boolean;
  onToggle: () => void;
  /** Left out where other posts around the chosen time can't be shown. */
  neighbors?: Omit<ComponentProps<typeof NeighborsTimeline>, 'date' | 'time'>;
};

/** The timer of a post: a switch, the date and time, and the posts around it. */
export function TimerRow({ isOn, onToggle, neighbors, ...moment }: Props) {
  const { date, time } = moment;
  return (
    <>
      <CheckRow
        label="Таймер"
        checked={isOn}
        showSeparator={!isOn}
        onToggle={onToggle}
        right={isOn && <MomentFields {...moment} />}
      />
      {isOn && neighbors && <NeighborsTimeline {...neighbors} date={date} time={time} />}
    </>
  );
}
