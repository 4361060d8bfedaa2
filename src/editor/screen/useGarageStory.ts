import { isCancel } from 'axios';
import { useState } from 'react';
import { useStore } from 'zustand';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { useDeleteStory, useStoriesList } from '@/garage/data/stories';
import { isPostStory, usePublishStory, useStoryUpload } from '@/garage/data/writes/usePublishStory';
import type { StoryMode } from '@/post/story/StoryPreviewScreen';
import {
  getManualStoryTitle,
  getStoryPhoto,
  linkProblem,
  type StoryDraft,
  storyPhotos,
} from '@/post/story/storyDraft';
import { storyStatus } from '@/post/story/storyStatus';
import {
  flagsFromTarget,
  NO_PHOTO_NOTICE,
  resolveStoryTarget,
  type StoryTarget,
  targetFromFlags,
} from '@/post/story/storyTarget';
import type { GarageItem } from '@/records/posts/garage';
import type { Story } from '@/records/posts/story';
import { showConfirm } from '@/ui/showConfirm';
import { useNow } from '@/ui/useNow';
import { getWallPostUrl } from '@/vk/wallPost';
import type { PostEditor } from './usePostEditor';

const DAYS = 2;

export type GarageStory = ReturnType<typeof useGarageStory>;

/** The story of a stored post: its settings before the post is published, its state afterwards. */
export function useGarageStory(editor: PostEditor) {
  const { session, draft, item, env, canWrite, isSent } = editor;
  const now = useNow();
  const [mode, setMode] = useState<StoryMode | null>(null);
  /** The settings of a story published by hand; the post keeps its own. */
  const [byHand, setByHand] = useState<StoryDraft | null>(null);
  const { mutateAsync: publish } = usePublishStory();
  const { mutate: remove } = useDeleteStory();

  const photos = storyPhotos(item.post_attachments);
  const groupId = item.target_group || env.groupId;
  const publication = useStoryUpload(item.id, groupId);
  const isAllowed = env.canPublish && (!item.is_ad || env.adsAllowed);
  const isOnWall = isSent && item.vk_post_id !== null;
  // `item` is optimistically "sent" already while the request runs, when its story doesn't exist yet.
  const isOut = useStore(session.store, ({ edit }) => edit.stored.status === 'sent');

  const list = useStoriesList(groupId, DAYS, isOut && (isOnWall || item.story_only));
  const stories = (list.data ?? []).filter((story) => isPostStory(item, story));
  const isActive = (story: Story) => storyStatus(story, now).kind === 'active';
  const own = stories.find(isActive) ?? stories[0];
  const status = own && storyStatus(own, now);

  function setTarget(chosen: StoryTarget) {
    const { target, notice } = resolveStoryTarget(chosen, {
      hasPhoto: photos.length > 0,
      isAd: item.is_ad,
    });
    const isNewPhoto = notice === NO_PHOTO_NOTICE && hasPhoto(draft.store.getState().attachments);
    if (notice) toast.info(isNewPhoto ? 'Сначала сохраните пост с новым фото' : notice);
    if (target === targetFromFlags(item)) return;
    const { story: settings } = draft.store.getState();
    // With this target the field for the button's address is hidden, so a wrong address is reset.
    if (target !== 'story' && linkProblem(settings)) {
      session.changeStory({ ...settings, story_link_url: item.story_link_url });
    }
    void session.change(flagsFromTarget(target));
  }

  function close() {
    session.saveFields();
    setMode(null);
    setByHand(null);
  }

  async function publishByHand() {
    const story = byHand ?? draft.store.getState().story;
    const photo = getStoryPhoto(story, photos);
    if (!isAllowed || !photo || !groupId) return;
    const request = {
      group_id: groupId,
      photo_url: photo,
      title: getManualStoryTitle(story, item.post_text),
      link_text: story.story_link_text,
      link_url: getWallPostUrl(item.vk_post_id),
      garage_item_id: item.id,
    };
    // `usePublishStory` shows the error.
    const outcome = await publish({ owner: item.id, request, post: item }).catch((error) => {
      if (!isCancel(error)) logFailure('[story] not published:', error);
    });
    if (outcome?.ok) close();
  }

  return {
    target: targetFromFlags(item),
    setTarget,
    photos,
    groupId,
    mode: mode === 'publish' ? (isAllowed ? mode : null) : canWrite ? mode : null,
    byHand,
    onChange: mode === 'publish' ? setByHand : session.changeStory,
    openSettings() {
      if (photos.length === 0) toast.info(NO_PHOTO_NOTICE);
      else setMode(item.story_only ? 'standalone' : 'companion');
    },
    close,

    publication,
    isPublishing: publication !== undefined,
    canPublish:
      isAllowed &&
      isOnWall &&
      photos.length > 0 &&
      !item.story_only &&
      // Until then it isn't known whether the post already has a story.
      list.data !== undefined &&
      status?.kind !== 'active',
    isFetchingStories: list.isFetching,
    openPublishing: () => setMode('publish'),
    publishByHand,

    own,
    status,
    canRemove: isAllowed && isSent && item.story_only && status?.kind === 'active',
    async askToRemove() {
      if (!own) return;
      const isAgreed = await showConfirm({
        title: 'Удалить историю?',
        message: 'Она пропадёт из VK, статистика останется',
        yes: 'Удалить',
        isDestructive: true,
      });
      if (isAgreed) remove({ id: own.id, groupId });
    },
  };
}

const hasPhoto = (attachments: GarageItem['post_attachments']) =>
  storyPhotos(attachments).length > 0;
