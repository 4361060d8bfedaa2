import { isCancel } from 'axios';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import { toast } from '@/core/toast';
import { STORY_TITLE_MAX } from '@/records/posts/storyTexts';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LongField } from '@/ui/form/LongField';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useImageViewer } from '@/ui/useImageViewer';
import { BarNote } from '../frame/BarNote';
import { EditorFrame } from '../frame/EditorFrame';
import { pictureAddress, StoryCanvas } from './StoryCanvas';
import { StoryLinkFields } from './StoryLinkFields';
import { StoryPhotoStrip } from './StoryPhotoStrip';
import {
  linkProblem,
  type StoryDraft,
  type StoryPhoto,
  storyPhotoOf,
  storyTitleOf,
  titleByHand,
} from './storyDraft';
import { isStoryRefusal, showStoryError, storyErrorText } from './storyErrors';
import { defaultStoryTitle, linkTextLabel } from './storyText';
import { useStoryErrorActions } from './useStoryErrorActions';
import { type StoryPreviewApi, useStoryPreview } from './useStoryPreview';

/** With its post, in the place of one, or published by hand from here. */
export type StoryMode = 'companion' | 'standalone' | 'publish';

export type StoryScreenProps = {
  mode: StoryMode;
  api: StoryPreviewApi;
  /** Tells the garages apart. */
  scopeKey: string;
  groupId: string | null;
  /** Where one published by hand will appear. */
  groupName?: string | null;
  photos: readonly StoryPhoto[];
  /** Of the post, for the title. */
  text: string;
  draft: StoryDraft;
  /** False where VK takes no link buttons from the community; null while nobody knows. */
  linkSupported: boolean | null;
  /** The button leads to a post that is out. */
  hasPost?: boolean;
  onChange: (draft: StoryDraft) => void;
  /** "checking": the reply was lost, and the app finds out whether the story is published. */
  publishing?: { state?: 'sending' | 'checking'; onPublish: () => void };
  onBack: () => void;
};

const notes = {
  companion: 'Выйдет после публикации поста',
  standalone: 'Без поста на стене · правки применяются сразу',
  publish: 'Выйдет сразу',
};

const LOOKING_TEXT =
  'Связь прервалась, узнаём, вышла ли история. Можно выйти: о результате мы сообщим';

/** A story as it will look, over the editor of its post. */
export function StoryPreviewScreen(props: StoryScreenProps) {
  const { mode, groupId, photos, text, draft, onChange, publishing, onBack } = props;
  const { bottom } = useScreenInsets();
  const viewer = useImageViewer();
  const ways = useStoryErrorActions();
  useBackPress(onBack);

  const change = (changes: Partial<StoryDraft>) => onChange({ ...draft, ...changes });
  const usualTitle = defaultStoryTitle(text);
  const title = mode === 'publish' ? titleByHand(draft, text) : storyTitleOf(draft, text) || null;
  const isLinkFixed = mode === 'companion' || props.hasPost === true;
  const isLinkSupported = props.linkSupported !== false;
  const hasLink = isLinkSupported && (isLinkFixed || draft.story_link_enabled);
  const photoUrl = storyPhotoOf(draft, photos);

  const preview = useStoryPreview(
    props.api,
    props.scopeKey,
    groupId && photoUrl
      ? {
          group_id: groupId,
          photo_url: photoUrl,
          title,
          link_text: hasLink ? draft.story_link_text : null,
        }
      : null,
  );
  const failure = isCancel(preview.error) ? null : preview.error;
  usePreviewAlert(failure, preview.hasArrived, ways);

  const isReady = photoUrl && groupId && (isLinkFixed || !linkProblem(draft));
  return (
    <View style={StyleSheet.absoluteFill}>
      <EditorFrame
        title={mode === 'companion' ? 'История к посту' : 'История'}
        onBack={onBack}
        bar={
          publishing && (
            <BottomActionBar
              bottomInset={bottom}
              footer={publishing.state === 'checking' && <BarNote text={LOOKING_TEXT} />}
            >
              <BottomActionButton
                icon={CircleDashed}
                label="Опубликовать историю"
                disabled={!isReady}
                loading={publishing.state !== undefined}
                onPress={publishing.onPublish}
              />
            </BottomActionBar>
          )
        }
        layers={<ImageViewer {...viewer.shown} />}
      >
        <AppText tone="sub">
          {[notes[mode], mode === 'publish' && props.groupName].filter(Boolean).join(' · ')}
        </AppText>
        <StoryCanvas
          imageBase64={preview.imageBase64}
          loading={preview.loading}
          linkLabel={hasLink ? linkTextLabel(draft.story_link_text) : ''}
          errorText={failure && 'Не удалось собрать превью'}
          onPress={() => {
            if (preview.imageBase64) viewer.open([pictureAddress(preview.imageBase64)]);
          }}
        />
        <StoryPhotoStrip
          photos={photos}
          selectedUrl={photoUrl}
          onSelect={(url) => change({ story_photo_url: url === photos[0]?.url ? null : url })}
          onOpen={(index) =>
            viewer.open(
              photos.map(({ url }) => resolveUrl(url) ?? url),
              index,
            )
          }
        />
        <LongField
          label="Заголовок"
          placeholder={(mode !== 'publish' && usualTitle) || 'Без заголовка'}
          max={STORY_TITLE_MAX}
          multiline
          value={draft.story_title ?? usualTitle}
          // One that reads as the usual title goes on following the text.
          onChangeText={(typed) => change({ story_title: typed === usualTitle ? null : typed })}
        />
        <StoryLinkFields
          draft={draft}
          onChange={change}
          supported={isLinkSupported}
          isFixed={isLinkFixed}
        />
      </EditorFrame>
    </View>
  );
}

/** Tells each failure once, until a picture has come again. */
function usePreviewAlert(
  failure: Error | null,
  hasArrived: boolean,
  ways: ReturnType<typeof useStoryErrorActions>,
) {
  const told = useRef('');
  const tell = useEffectEvent((error: Error) => {
    const reason = storyErrorText(error);
    if (reason !== told.current) {
      // An alert in the middle of a word takes the rest of it.
      if (isStoryRefusal(error)) showStoryError(error, ways);
      else toast.error(`Превью не обновилось. ${reason}`);
    }
    told.current = reason;
  });
  useEffect(() => {
    if (failure) tell(failure);
    else if (hasArrived) told.current = '';
  }, [failure, hasArrived]);
}
