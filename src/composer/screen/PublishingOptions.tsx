/*
 * Builds the option list of a post: it filters the known options down to those to show and hands
 * `PostOptions` ready-made rows for the ones that need a control of their own. The components here
 * keep no draft values in local state; they read the composer's store and write back through its
 * functions. Timer and series fields lie on the draft itself and go through `change`, while the
 * entries of `editorOptions` go through `changeOptions`.
 */
import { type RefObject, useDeferredValue } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import { CopyrightRow } from '@/post/options/CopyrightRow';
import { newPostOptions } from '@/post/options/optionDefinitions';
import { PositionRow } from '@/post/options/PositionRow';
import { PostOptions } from '@/post/options/PostOptions';
import { PostSwitch } from '@/post/options/PostSwitch';
import { scheduledAt } from '@/post/options/postTimer';
import { ScheduleRow } from '@/post/options/ScheduleRow';
import { TimerRow } from '@/post/options/TimerRow';
import type { PositionSearch } from '@/post/options/usePosition';
import { StoryOptions } from '@/post/story/StoryOptions';
import { storyPhotos, summarizeStory } from '@/post/story/storyDraft';
import { targetFromFlags } from '@/post/story/storyTarget';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import type { Composer } from '../draft/createComposer';
import { isSet, type OptionKey } from '../options/composerOptions';
import type { EditorConfig } from '../options/editorConfig';
import { OwnComment } from './OwnComment';
import { useComposerEnv } from './useComposerEnv';
import type { EditorStory } from './useEditorStory';
import { useTarget } from './useTarget';

type Props = {
  composer: Composer;
  config: EditorConfig;
  media: RefObject<MediaEditorHandle | null>;
  commentMedia: RefObject<MediaEditorHandle | null>;
  position: PositionSearch;
  /**
   * Must be the same object whose `mode` decides about the story screen. Each call of
   * `useEditorStory` has a mode of its own, so `openSettings` from another call would not change
   * that one.
   */
  story: EditorStory;
};

/** The options of the post: those that the user hasn't hidden, and all that are in use. */
export function PublishingOptions({
  composer,
  config,
  media,
  commentMedia,
  position,
  story,
}: Props) {
  const { store, changeOptions } = composer;
  const { target } = useTarget(composer);
  // Follows the community of this draft, which can differ from the active one; without a target
  // the id is undefined.
  const env = useGarageEnv(undefined, target?.group_id);
  const draft = useStore(store, (state) => state.draft);
  // Media of the comment is kept beside `draft` in the store, so it needs its own subscription.
  const hasCommentMedia = useStore(store, (state) => isUnfinished(state.commentMedia));
  // Deferred, so that the text field appears first.
  const isTextShown = useDeferredValue(true, false);
  // The first render gets false and draws nothing, then React renders again with true. The hooks
  // stand above this return because their order must be the same in both renders.
  if (!isTextShown) return null;

  const options = draft.editorOptions;
  // A hidden option still appears while it is in use, so that the user can see and change it. For
  // example, with `config.auto_comment` false and nothing set in the draft, unfinished comment
  // media alone brings the row back.
  const isShown = (key: OptionKey) =>
    config[key] || isSet(draft, key) || (key === 'auto_comment' && hasCommentMedia);
  // In `post`, later entries win: the story's flags are laid flat over the options, and the
  // attachments and the computed time come last.
  return (
    <View>
      <PostOptions
        options={newPostOptions.filter(isShown)}
        post={{
          ...options,
          ...options.story,
          attachments: draft.attachments,
          scheduled_at: scheduledAt(draft),
        }}
        text={composer.text}
        mediaEditor={media}
        env={env}
        onChange={changeOptions}
        onType={changeOptions}
        rows={{
          timer: <TimerOptions composer={composer} />,
          copyright: (
            <CopyrightRow
              isOn={options.copyrightEnabled}
              onToggle={() => changeOptions({ copyrightEnabled: !options.copyrightEnabled })}
              text={options.copyright ?? ''}
              onChangeText={(copyright) => changeOptions({ copyright })}
            />
          ),
          story: <StoryTargetOption composer={composer} story={story} />,
          auto_comment: <OwnComment composer={composer} media={commentMedia} />,
          geo: <PositionRow post={options} search={position} />,
        }}
      />
    </View>
  );
}

/** When the post is published: at a given time, or as a series on many days. */
function TimerOptions({ composer }: { composer: Composer }) {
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
  // Locks the row and the switch inside it during a save; any other task leaves them usable.
  const isLocked = task === 'saving';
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

function StoryTargetOption({ composer, story }: { composer: Composer; story: EditorStory }) {
  const { attachments, editorOptions } = useStore(composer.store, ({ draft }) => draft);
  // The text has its own subscription apart from the store, so the summary is derived through the
  // text's hook. The flags and photos come from the render's closure.
  const summary = useDraftTextValue(composer.text, (text) =>
    summarizeStory(editorOptions.story, storyPhotos(attachments), text),
  );
  // The draft stores flags, but the control works with a single target. `targetFromFlags` converts
  // for display, and `setTarget` converts the choice back before it is stored.
  return (
    <StoryOptions
      target={targetFromFlags(editorOptions.story)}
      onChoose={story.setTarget}
      summary={summary}
      onConfigure={story.openSettings}
    />
  );
}
