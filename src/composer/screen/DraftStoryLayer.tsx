import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import { useStoryUpload } from '@/garage/data/writes/usePublishStory';
import { withTeam } from '@/post/group/withTeam';
import { type StoryMode, StoryPreviewScreen } from '@/post/story/StoryPreviewScreen';
import { storyPhotos } from '@/post/story/storyDraft';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import type { Composer } from '../draft/createComposer';
import { useTarget } from './useTarget';

type Props = { composer: Composer; mode: StoryMode; onBack: () => void };

/** The screen of the story's settings, over the composer. */
export function DraftStoryLayer({ composer, mode, onBack }: Props) {
  const api = useGarageApi();
  const { target } = useTarget(composer);
  const env = useGarageEnv(undefined, target?.group_id);
  const { id, draft } = useStore(composer.store);
  const state = useStoryUpload(id, target?.group_id);
  const text = useDraftTextValue(composer.text);

  async function publish() {
    if (await composer.publishStory()) onBack();
  }

  return (
    <StoryPreviewScreen
      mode={mode}
      api={api}
      groupId={target?.group_id ?? null}
      groupName={env.groupName && withTeam(env.groupName, env.teamName)}
      photos={storyPhotos(draft.attachments)}
      text={text}
      draft={draft.editorOptions.story}
      linkSupported={env.storyLinkSupported}
      hasVariables={env.canUseVariables}
      onChange={composer.changeStory}
      publishing={mode === 'publish' ? { state, onPublish: () => void publish() } : undefined}
      onBack={onBack}
    />
  );
}
