import { useQuery } from '@tanstack/react-query';
import { isCancel } from 'axios';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { resolveUrl } from '@/core/api/mediaAddress';
import { dismissToast, toast } from '@/core/toast';
import type { StoryPreviewRequest, StoryPreviewResponse } from '@/records/posts/story';
import { STORY_TITLE_MAX } from '@/records/posts/storyTexts';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LongField } from '@/ui/form/LongField';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppText } from '@/ui/kit/AppText';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useDebouncedValue } from '@/ui/useDebouncedValue';
import { useImageViewer } from '@/ui/useImageViewer';
import { fillVariables } from '@/variables/fillVariables';
import { useVariablesList } from '@/variables/variables';
import { BarNote } from '../frame/BarNote';
import { EditorFrame } from '../frame/EditorFrame';
import { pictureAddress, StoryCanvas } from './StoryCanvas';
import { StoryLinkFields } from './StoryLinkFields';
import { StoryPhotoStrip } from './StoryPhotoStrip';
import {
  getManualStoryTitle,
  getStoryPhoto,
  getStoryTitle,
  linkProblem,
  type StoryDraft,
  type StoryPhoto,
} from './storyDraft';
import { hasStoryErrorDetails, showStoryError, storyErrorText } from './storyErrors';
import { defaultStoryTitle, linkTextLabel } from './storyText';
import { useStoryErrorActions } from './useStoryErrorActions';

/** A story with a post, without one, or one to publish by hand from here. */
export type StoryMode = 'companion' | 'standalone' | 'publish';

type Props = {
  mode: StoryMode;
  api: StoryPreviewApi;
  groupId: string | null;
  /** The community, shown if the story is published from here. */
  groupName?: string | null;
  photos: readonly StoryPhoto[];
  /** The post's text, for the default title. */
  text: string;
  draft: StoryDraft;
  /** Whether VK allows link buttons for the community; null if unknown. */
  linkSupported: boolean | null;
  /** False where the service doesn't fill in the user's variables. */
  hasVariables?: boolean;
  /** The post is published, so the button leads to it. */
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

const CHECKING_TEXT =
  'Связь прервалась, узнаём, вышла ли история. Можно выйти: о результате мы сообщим';

/** The preview and the settings of a story, over the editor of its post. */
export function StoryPreviewScreen(props: Props) {
  const { mode, groupId, photos, text, draft, hasVariables = true } = props;
  const { onChange, publishing } = props;
  const { data: variables = [] } = useVariablesList();
  const viewer = useImageViewer();
  const errorActions = useStoryErrorActions();

  const change = (changes: Partial<StoryDraft>) => onChange({ ...draft, ...changes });
  const defaultTitle = defaultStoryTitle(text);
  function onBack() {
    // Not while typing: the field would lose the blank before the next word.
    if (draft.story_title?.trim() === defaultTitle) change({ story_title: null });
    props.onBack();
  }
  useBackPress(onBack);
  const title =
    mode === 'publish' ? getManualStoryTitle(draft, text) : getStoryTitle(draft, text) || null;
  const isLinkFixed = mode === 'companion' || props.hasPost === true;
  const isLinkSupported = props.linkSupported !== false;
  const hasLink = isLinkSupported && (isLinkFixed || draft.story_link_enabled);
  const photoUrl = getStoryPhoto(draft, photos);

  const preview = useStoryPreview(
    props.api,
    groupId && photoUrl
      ? {
          group_id: groupId,
          photo_url: photoUrl,
          title: title && hasVariables ? fillVariables(title, variables) : title,
          link_text: hasLink ? draft.story_link_text : null,
        }
      : null,
  );
  const failure = isCancel(preview.error) ? null : preview.error;
  usePreviewAlert(failure, preview.isLoaded, errorActions);

  const isReady = photoUrl && groupId && (isLinkFixed || !isLinkSupported || !linkProblem(draft));
  return (
    <OpenedPage>
      <EditorFrame
        title={mode === 'companion' ? 'История к посту' : 'История'}
        onBack={onBack}
        bar={
          publishing && (
            <BottomActionBar
              footer={publishing.state === 'checking' && <BarNote text={CHECKING_TEXT} />}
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
          placeholder={(mode !== 'publish' && defaultTitle) || 'Без заголовка'}
          max={STORY_TITLE_MAX}
          multiline
          value={draft.story_title ?? defaultTitle}
          // A title equal to the default keeps following the text.
          onChangeText={(typed) => change({ story_title: typed === defaultTitle ? null : typed })}
        />
        <StoryLinkFields
          draft={draft}
          onChange={change}
          supported={isLinkSupported}
          isFixed={isLinkFixed}
        />
      </EditorFrame>
    </OpenedPage>
  );
}

type StoryPreviewApi = {
  /** Names the garage in query keys. */
  scopeKey: string;
  storyPreview(body: StoryPreviewRequest): Promise<StoryPreviewResponse>;
};

const DEBOUNCE_MS = 400;

/** The picture of the story, rendered by the service. The last one stays until the next has loaded. */
function useStoryPreview(api: StoryPreviewApi, request: StoryPreviewRequest | null) {
  const requested = JSON.stringify(request);
  const debounced = useDebouncedValue(requested, DEBOUNCE_MS);
  const { data, error, isFetching } = useQuery({
    queryKey: ['story-preview', api.scopeKey, debounced],
    queryFn: () => api.storyPreview(JSON.parse(debounced)),
    enabled: request !== null && debounced !== 'null',
    retry: false,
    // Pictures are large, and quick to render again.
    gcTime: 60_000,
    meta: { silent: true },
  });
  const [shown, setShown] = useState(data);
  if (data && data !== shown) setShown(data);
  return {
    imageBase64: shown?.image_base64 ?? null,
    loading: request !== null && (isFetching || debounced !== requested),
    error: request && debounced === requested ? error : null,
    isLoaded: data !== undefined,
  };
}

const toNotice = (reason: string) => `Превью не обновилось. ${reason}`;

/** Shows each error once, until the preview works again. */
function usePreviewAlert(
  failure: Error | null,
  isLoaded: boolean,
  errorActions: ReturnType<typeof useStoryErrorActions>,
) {
  const lastReason = useRef('');
  const showOnce = useEffectEvent((error: Error) => {
    const reason = storyErrorText(error);
    if (reason !== lastReason.current) {
      // Only errors with details get an alert: it interrupts typing.
      if (hasStoryErrorDetails(error)) showStoryError(error, errorActions);
      else toast.error(toNotice(reason));
    }
    lastReason.current = reason;
  });
  useEffect(() => {
    if (failure) showOnce(failure);
    else if (isLoaded) {
      dismissToast(toNotice(lastReason.current));
      lastReason.current = '';
    }
  }, [failure, isLoaded]);
}
