import { toast } from '@/core/toast';
import {
  getManualStoryTitle,
  getStoryPhoto,
  storyPhotos,
  toSentStory,
} from '@/post/story/storyDraft';
import type { OpenDraft } from './createOpenDraft';

/** Publishes a story from the draft at once; the draft stays. */
export function createStoryByHand({ store, text, flush, host, target }: OpenDraft) {
  let running: Promise<boolean> | undefined;

  const setPublished = (photo: string, isPublished: boolean) =>
    store.setState(({ publishedPhotos = [] }) => {
      const others = publishedPhotos.filter((url) => url !== photo);
      return { publishedPhotos: isPublished ? [...others, photo] : others };
    });

  async function publish(): Promise<boolean> {
    const { id, draft, isUploading } = store.getState();
    const { story } = draft.editorOptions;
    const photo = getStoryPhoto(story, storyPhotos(draft.attachments));
    const community = target()?.group_id;
    if (!photo || !community || !host().canPublish) return false;
    if (isUploading) {
      toast.info('Дождитесь загрузки вложений');
      return false;
    }

    const title = getManualStoryTitle(story, text.read());
    const hasLink = story.story_link_enabled;
    // After a restart the story is looked for by the draft's id, so that has to be on the device, also for a photo that
    // goes out again.
    setPublished(photo, false);
    await flush();
    try {
      const { ok } = await host().publishStory({
        owner: id,
        request: {
          group_id: community,
          photo_url: photo,
          title,
          link_text: hasLink ? story.story_link_text : null,
          link_url: toSentStory(story).story_link_url,
        },
      });
      // Otherwise "+" would bring the old photo back, and the next story would go out with it.
      if (ok) setPublished(photo, true);
      return ok;
    } catch {
      // `publishStory` has shown the error.
      return false;
    }
  }

  return {
    /** Resolves with true once the story is published. Errors have been shown. */
    publish(): Promise<boolean> {
      running ??= publish().finally(() => {
        running = undefined;
      });
      return running;
    },
    running: () => running,
  };
}
