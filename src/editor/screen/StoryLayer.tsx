import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { StoryPreviewScreen } from '@/post/story/StoryPreviewScreen';
import type { GarageStory } from './useGarageStory';
import type { PostEditor } from './usePostEditor';

/** The screen of the story's settings, over the editor of its post. */
export function StoryLayer({ editor, story }: { editor: PostEditor; story: GarageStory }) {
  const api = useGarageApi();
  // Here and not in the editor below, which each letter of the title would render.
  const settings = useStore(editor.draft.store, (fields) => fields.story);
  const { mode, publication } = story;
  if (!mode) return null;
  const isByHand = mode === 'publish';
  return (
    <StoryPreviewScreen
      mode={mode}
      api={api}
      groupId={story.groupId}
      groupName={editor.askedGroupName ?? editor.groupName}
      photos={story.photos}
      text={editor.item.post_text ?? ''}
      draft={story.byHand ?? settings}
      linkSupported={editor.env.storyLinkSupported}
      hasVariables={editor.env.canUseVariables}
      hasPost={isByHand}
      onChange={story.onChange}
      publishing={
        isByHand ? { state: publication, onPublish: () => void story.publishByHand() } : undefined
      }
      onBack={story.close}
    />
  );
}
