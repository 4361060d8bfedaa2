/*
 * Lets the user set when a post goes out: a row for the time and, with the right to publish
 * drafts, another for a series of days. Both take their values from the composer's store and write
 * through `change`, so they hold no copy that could drift from the draft.
 */
import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { PostSwitch } from '@/post/options/PostSwitch';
import { ScheduleRow } from '@/post/options/ScheduleRow';
import { TimerRow } from '@/post/options/TimerRow';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

/** When the post is published: at a given time, or as a series on many days. */
export function TimerOptions({ composer }: { composer: Composer }) {
  // Without a selector this subscribes to the whole state, so every change of the store renders
  // the rows again.
  const { draft } = useStore(composer.store);
  const { canPublishDrafts } = useComposerEnv();
  const { target } = useTarget(composer);
  const api = useGarageApi();
  return (
    <>
      <TimerRow
        timer={draft}
        onChange={composer.change}
        neighbors={{ api, groupId: target?.group_id ?? null }}
      />
      {canPublishDrafts && <Schedule composer={composer} />}
    </>
  );
}

function Schedule({ composer: { store, change } }: { composer: Composer }) {
  const { draft, task } = useStore(store);
  const { scheduleEnabled, scheduleText, replacePrevious, editorOptions } = draft;
  const isLocked = task === 'saving';
  // For a draft that is only a story the switch is left out, but its stored value is not reset
  // here.
  return (
    <ScheduleRow
      isOn={scheduleEnabled}
      onToggle={() => change({ scheduleEnabled: !scheduleEnabled })}
      days={scheduleText}
      onChangeDays={(days) => change({ scheduleText: days })}
      disabled={isLocked}
    >
      {!editorOptions.story.story_only && (
        <PostSwitch
          option="replace_previous"
          isOn={replacePrevious}
          disabled={isLocked}
          onChange={(isOn) => change({ replacePrevious: isOn })}
        />
      )}
    </ScheduleRow>
  );
}
