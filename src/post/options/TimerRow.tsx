import type { ComponentProps } from 'react';
import { CheckRow } from '@/ui/kit/CheckRow';
import { NeighborsTimeline } from '../neighbors/NeighborsTimeline';
import { MomentFields } from './MomentFields';

type Props = ComponentProps<typeof MomentFields> & {
  isOn: boolean;
  onToggle: () => void;
  /** Where posts that go out around that time are known, they are shown. */
  neighbors?: Omit<ComponentProps<typeof NeighborsTimeline>, 'date' | 'time'>;
};

/** The moment at which a post goes out. */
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
