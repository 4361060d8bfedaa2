import { useQueryClient } from '@tanstack/react-query';
import { CanceledError, isCancel } from 'axios';
import { isOutcomeUnknown } from '@/core/api/outcome';
import { pollUntil } from '@/core/api/pollUntil';
import { accountStorageKey } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { showAlert } from '@/platform/dialogs/alert';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { showStoryError, showStoryResultError } from '@/post/story/storyErrors';
import { storyStatus } from '@/post/story/storyStatus';
import { useStoryErrorActions } from '@/post/story/useStoryErrorActions';
import type { GarageItem } from '@/records/posts/garage';
import type { Story, StoryPublishResult, StoryUploadRequest } from '@/records/posts/story';
import { GARAGE_KEY } from '../scope/garageScope';
import { storiesKey } from '../stories';
import { isBeingPublished, setPublication } from './publications';
import { PUBLISH_CHECK_INTERVAL_MS } from './publishPost';
import { useGarageMutation } from './useGarageMutation';

/** What a story without a post is known by. */
export type StoryTry = { sentAt: number; title: string | null };

export type StoryPublication = {
  /** The post or the draft that the story is made of: it has one story under way at a time. */
  owner: string;
  request: StoryUploadRequest;
  /** The post on the wall that the story belongs to. */
  post?: Pick<GarageItem, 'id' | 'vk_post_id'>;
  /** Tries of which nobody has heard again. */
  earlier?: readonly StoryTry[];
};

/** `isEarlier`: the story was out already, by an earlier try or by somebody else. */
type Outcome = Pick<StoryPublishResult, 'ok' | 'error' | 'hint' | 'code' | 'link_dropped'> & {
  isEarlier?: boolean;
};

const OUT: Outcome = { ok: true, error: null, hint: null, code: null, link_dropped: false };

const UNKNOWN_TEXT =
  'Не удалось узнать, вышла ли история. Проверьте истории сообщества, прежде чем публиковать ещё раз.';

/** The service may still be at it when the connection breaks. */
const LOOK_MS = 30_000;
const CLOCKS_DIFFER_MS = 5 * 60_000;

/** A post's own story, published together with it or by hand. */
export const isStoryOf = (
  { id, vk_post_id }: Pick<GarageItem, 'id' | 'vk_post_id'>,
  story: Story,
): boolean =>
  story.garage_item_id === id || (vk_post_id !== null && story.vk_post_id === vk_post_id);

export const storyOwnerKey = (owner: string) => `story ${owner}`;

/**
 * Publishes a story by hand, wherever the user goes meanwhile. The service does not know such a request
 * again, so the community's stories tell what has become of it.
 */
export function usePublishStory() {
  const client = useQueryClient();
  const ways = useStoryErrorActions();
  return useGarageMutation<Outcome, StoryPublication>({
    mutationFn: async (publication, { api, scope }) => {
      const key = storyOwnerKey(publication.owner);
      if (isBeingPublished(key)) throw new CanceledError('Already being published');
      setPublication(key, 'sending');
      // Only an app that ended meanwhile leaves it on the device.
      const sentKey = accountStorageKey(`@${key}`);
      try {
        return await publishStory(api, publication, {
          lastSent: Number(await getDeviceItem(sentKey).catch(() => null)),
          onSend: () => setDeviceItem(sentKey, `${Date.now()}`).catch(() => {}),
          onLook: () => setPublication(key, 'looking'),
        });
      } finally {
        await deleteDeviceItem(sentKey).catch(() => {});
        // What is offered next rests on what is out by now.
        void client.invalidateQueries({ queryKey: storiesKey(scope) });
        setPublication(key, undefined);
      }
    },
    onSuccess(outcome) {
      if (!outcome.ok) return showStoryResultError(outcome, ways);
      toast.success(outcome.isEarlier ? 'История уже вышла' : 'История опубликована');
      for (const queryKey of [GARAGE_KEY, ['settings']]) {
        void client.invalidateQueries({ queryKey });
      }
      if (!outcome.link_dropped) return;
      showAlert('История вышла без кнопки', 'VK не принимает кнопки-ссылки для этого сообщества', [
        { text: 'Понятно' },
      ]);
    },
    onError(error) {
      if (isCancel(error)) return;
      if (isOutcomeUnknown(error)) showAlert('Неизвестно, вышла ли история', UNKNOWN_TEXT);
      else showStoryError(error, ways);
    },
  });
}

type Progress = { lastSent: number; onSend: () => Promise<void>; onLook: () => void };

async function publishStory(
  api: Pick<GarageApi, 'storyUpload' | 'stories'>,
  { request, post, earlier }: StoryPublication,
  { lastSent, onSend, onLook }: Progress,
): Promise<Outcome> {
  const isOut = (story: Story, tries: readonly StoryTry[]) =>
    storyStatus(story).kind === 'active' &&
    (post ? isStoryOf(post, story) : tries.some((tried) => isMadeBy(tried, story)));
  const read = () => api.stories(request.group_id, 2);
  const now: StoryTry = { sentAt: Date.now(), title: request.title ?? null };
  const polling = { everyMs: PUBLISH_CHECK_INTERVAL_MS, forMs: LOOK_MS };

  // The service may still be making the story that an app closed since has asked for.
  const timeLeft = lastSent + LOOK_MS - now.sentAt;
  if (timeLeft > 0) {
    onLook();
    const look = async () =>
      (await read()).some((story) => isOut(story, earlier ?? [])) || undefined;
    if (await pollUntil(look, { ...polling, forMs: timeLeft })) return { ...OUT, isEarlier: true };
  }

  // Where a story may be out already, nothing is sent without knowing.
  const mayBeOut = post || earlier;
  const before = await read().catch((error) => {
    if (mayBeOut) throw error;
    return [];
  });
  if (mayBeOut && before.some((story) => isOut(story, earlier ?? []))) {
    return { ...OUT, isEarlier: true };
  }

  await onSend();
  try {
    return await api.storyUpload(request);
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    onLook();
    const known = before.map(({ id }) => id);
    const look = async () =>
      (await read()).some((story) => !known.includes(story.id) && isOut(story, [now])) || undefined;
    if (await pollUntil(look, polling)) return OUT;
    throw error;
  }
}

const isMadeBy = ({ sentAt, title }: StoryTry, story: Story) =>
  !story.garage_item_id &&
  (story.title || null) === title &&
  Date.parse(story.published_at) > sentAt - CLOCKS_DIFFER_MS;
