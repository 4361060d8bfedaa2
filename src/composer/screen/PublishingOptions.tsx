import { type RefObject, useDeferredValue } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { toast } from '@/core/toast';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import { CopyrightRow } from '@/post/options/CopyrightRow';
import { PositionRow } from '@/post/options/PositionRow';
import { PostSwitch } from '@/post/options/PostSwitch';
import { WatermarkRow } from '@/post/options/WatermarkRow';
import { StoryOptions } from '@/post/story/StoryOptions';
import { storyPhotos, summarizeStory } from '@/post/story/storyDraft';
import { targetFromFlags } from '@/post/story/storyTarget';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import type { Composer } from '../draft/createComposer';
import { isSet, type OptionKey } from '../options/composerOptions';
import type { EditorConfig } from '../options/editorConfig';
import { OwnComment } from './OwnComment';
import { TimerOptions } from './TimerOptions';
import { useComposerEnv } from './useComposerEnv';
import type { DraftStory } from './useDraftStory';
import { useTarget } from './useTarget';

type Props = {
  composer: Composer;
  config: EditorConfig;
  commentMedia: RefObject<MediaEditorHandle | null>;
  story: DraftStory;
};

/** The options of the post: those that the user hasn't hidden, and all that are in use. */
export function PublishingOptions({ composer, config, commentMedia, story: draftStory }: Props) {
  const { store, changeOptions } = composer;
  const { canPublish } = useComposerEnv();
  const id = useStore(store, (state) => state.id);
  const draft = useStore(store, (state) => state.draft);
  const hasCommentMedia = useStore(store, (state) => isUnfinished(state.commentMedia));
  // Deferred, so that the text field appears first.
  const isTextShown = useDeferredValue(true, false);
  if (!isTextShown) return null;

  const { story, ...options } = draft.editorOptions;
  // A story without a post has none of the post's options.
  const isPost = !story.story_only;
  const isShown = (key: OptionKey) => config[key] || isSet(draft, key);
  return (
    <View>
      {canPublish && isShown('timer') && <TimerOptions composer={composer} />}
      {isPost && isShown('copyright') && (
        <CopyrightRow
          isOn={options.copyrightEnabled}
          onToggle={() => changeOptions({ copyrightEnabled: !options.copyrightEnabled })}
          text={options.copyright}
          onChangeText={(copyright) => changeOptions({ copyright })}
        />
      )}
      {isShown('story') && <StoryTargetOption composer={composer} story={draftStory} />}
      {isPost && isShown('closeComments') && (
        <PostSwitch
          option="closeComments"
          isOn={options.closeComments}
          onChange={(closeComments) => changeOptions({ closeComments })}
        />
      )}
      {isPost && (isShown('autoComment') || hasCommentMedia) && (
        <OwnComment composer={composer} media={commentMedia} />
      )}
      {isPost && isShown('muteNotifications') && (
        <PostSwitch
          option="muteNotifications"
          isOn={options.muteNotifications}
          onChange={(muteNotifications) => changeOptions({ muteNotifications })}
        />
      )}
      {isPost && isShown('signed') && (
        <PostSwitch
          option="signed"
          isOn={options.signed}
          onChange={(signed) => changeOptions({ signed })}
        />
      )}
      {isPost && isShown('watermark') && <Watermark composer={composer} />}
      {isPost && isShown('geo') && (
        <PositionRow
          // Remounted for the next draft, so that a position found late doesn't end up in it.
          key={id}
          latitude={options.geoLat}
          longitude={options.geoLng}
          onChange={(position) => {
            const { latitude: geoLat = null, longitude: geoLng = null } = position ?? {};
            changeOptions({ geoLat, geoLng });
            if (position) toast.success('Геопозиция определена');
          }}
        />
      )}
    </View>
  );
}

function StoryTargetOption({ composer, story }: { composer: Composer; story: DraftStory }) {
  const { attachments, editorOptions } = useStore(composer.store, ({ draft }) => draft);
  const summary = useDraftTextValue(composer.text, (text) =>
    summarizeStory(editorOptions.story, storyPhotos(attachments), text),
  );
  return (
    <StoryOptions
      target={targetFromFlags(editorOptions.story)}
      onChoose={story.setTarget}
      summary={summary}
      onConfigure={story.openSettings}
    />
  );
}

function Watermark({ composer }: { composer: Composer }) {
  const { target } = useTarget(composer);
  const { watermark, groupName } = useGarageEnv(undefined, target?.group_id);
  const { wmEnabled, wmText } = useStore(composer.store, ({ draft }) => draft.editorOptions);
  const isOn = wmEnabled ?? watermark.enabled;
  return (
    <WatermarkRow
      isOn={isOn}
      onToggle={() => composer.changeOptions({ wmEnabled: !isOn })}
      text={wmText}
      onChangeText={(typed) => composer.changeOptions({ wmText: typed })}
      defaultText={watermark.text || groupName}
    />
  );
}
