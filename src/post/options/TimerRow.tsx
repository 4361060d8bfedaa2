import type { ComponentProps } from 'react';
import { defaultFutureLocal } from '@/ui/format/scheduleDates';
import { CheckRow } from '@/ui/kit/CheckRow';
import { NeighborsTimeline } from '../neighbors/NeighborsTimeline';
import { MomentFields } from './MomentFields';
import type { PostTimer } from './postTimer';

type Props = {
  timer: PostTimer;
  onChange: (change: Partial<PostTimer>) => void;
  /** The time is the post's own; any other one is proposed anew when the timer is switched on. */
  isStored?: boolean;
  /** Left out where other posts around the chosen time can't be shown. */
  neighbors?: Omit<ComponentProps<typeof NeighborsTimeline>, 'dateStr' | 'timeStr'>;
} & Pick<ComponentProps<typeof MomentFields>, 'dayForm'>;

/** The timer of a post: a switch, the date and time, and the posts around it. */
export function TimerRow({ timer, onChange, isStored, neighbors, dayForm }: Props) {
  const { timerEnabled: isOn, dateStr, timeStr } = timer;
  const time = { dateStr, timeStr };
  return (
    <>
      <CheckRow
        label="Таймер"
        checked={isOn}
        showSeparator={!isOn}
        onToggle={() =>
          onChange({ timerEnabled: !isOn, ...(!isOn && !isStored && defaultFutureLocal()) })
        }
        right={isOn && <MomentFields {...time} dayForm={dayForm} onChange={onChange} />}
      />
      {isOn && neighbors && <NeighborsTimeline {...neighbors} {...time} />}
    </>
  );
}
