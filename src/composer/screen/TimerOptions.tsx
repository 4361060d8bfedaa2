import { View } from 'react-native';
import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { MomentFields } from '@/post/fields/MomentFields';
import { ScheduleInput } from '@/post/fields/ScheduleInput';
import { NeighborsTimeline } from '@/post/neighbors/NeighborsTimeline';
import { CheckRow } from '@/ui/kit/CheckRow';
import { defaultFutureLocal } from '@/ui/text/scheduleDates';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

/** When the post goes out: at a moment, or as a series on many days. */
export function TimerOptions({ composer }: { composer: Composer }) {
  const { draft } = useStore(composer.store);
  const { timerEnabled } = draft;
  const { isShared, scope } = useComposerEnv();
  const { target } = useTarget(composer);
  const api = useGarageApi();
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
        showSeparator={!timerEnabled}
        onToggle={switchTimer}
        right={
          timerEnabled && (
            <MomentFields
              date={draft.dateStr}
              time={draft.timeStr}
              onChange={(change) =>
                composer.change(
                  'date' in change ? { dateStr: change.date } : { timeStr: change.time },
                )
              }
            />
          )
        }
      />
      {timerEnabled && (
        <NeighborsTimeline
          api={api}
          scopeKey={scopeKey(scope)}
          date={draft.dateStr}
          time={draft.timeStr}
          groupId={target?.group_id ?? null}
        />
      )}
      {!isShared && <Schedule composer={composer} />}
    </View>
  );
}

function Schedule({ composer: { store, change } }: { composer: Composer }) {
  const { draft, task } = useStore(store);
  const { scheduleEnabled, scheduleText, replacePrevious, editorOptions } = draft;
  const isLocked = task === 'saving';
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
        <ScheduleInput
          value={scheduleText}
          onChange={(typed) => change({ scheduleText: typed })}
          editable={!isLocked}
        />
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
