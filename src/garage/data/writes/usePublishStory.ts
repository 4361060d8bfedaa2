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

/** By this a story without a post is recognised among the community's stories. */
export type StoryAttempt = { sentAt: number; title: string | null };

export type StoryPublication = {
  /** Id of the post or draft that the story is made from. It publishes one story at a time. */
  owner: string;
  request: StoryUploadRequest;
  /** The post on the wall that the story belongs to. */
  post?: Pick<GarageItem, 'id' | 'vk_post_id'>;
  /** Attempts whose outcome is unknown. */
  earlierAttempts?: readonly StoryAttempt[];
};

/** `isEarlier`: an earlier attempt, or somebody else, had published the story already. */
type Outcome = Pick<StoryPublishResult, 'ok' | 'error' | 'hint' | 'code' | 'link_dropped'> & {
  isEarlier?: boolean;
};

const PUBLISHED: Outcome = { ok: true, error: null, hint: null, code: null, link_dropped: false };

const UNKNOWN_TEXT =
  'Не удалось узнать, вышла ли история. Проверьте истории сообщества, прежде чем публиковать ещё раз.';

/** After a lost reply the service may still be publishing: how long to check. */
const CHECK_WINDOW_MS = 30_000;
const CLOCKS_DIFFER_MS = 5 * 60_000;

/** A post's own story, published together with it or by hand. */
export const isStoryOf = (
  { id, vk_post_id }: Pick<GarageItem, 'id' | 'vk_post_id'>,
  story: Story,
): boolean =>
  story.garage_item_id === id || (vk_post_id !== null && story.vk_post_id === vk_post_id);

export const storyOwnerKey = (owner: string) => `story ${owner}`;

/**
 * Publishes a story by hand, wherever the user goes meanwhile. The request isn't idempotent: after a lost
 * reply it is never sent again, but the story is looked for among those of the community.
 */
export function usePublishStory() {
  const client = useQueryClient();
  const errorActions = useStoryErrorActions();
  return useGarageMutation<Outcome, StoryPublication>({
    mutationFn: async (publication, { api, scope }) => {
      const key = storyOwnerKey(publication.owner);
      if (isBeingPublished(key)) throw new CanceledError('Already being published');
      setPublication(key, 'sending');
      // Stored while the request runs. Found here, it means that the app was closed during an earlier one.
      const sentKey = accountStorageKey(`@${key}`);
      try {
        return await publishStory(api, publication, {
          lastSent: Number(await getDeviceItem(sentKey).catch(() => null)),
          onSend: () => setDeviceItem(sentKey, `${Date.now()}`).catch(() => {}),
          onCheck: () => setPublication(key, 'checking'),
        });
      } finally {
        await deleteDeviceItem(sentKey).catch(() => {});
        // By this list the editor offers to publish the story or to delete it.
        void client.invalidateQueries({ queryKey: storiesKey(scope) });
        setPublication(key, undefined);
      }
    },
    onSuccess(outcome) {
      if (!outcome.ok) return showStoryResultError(outcome, errorActions);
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
      else showStoryError(error, errorActions);
    },
  });
}

type Progress = { lastSent: number; onSend: () => Promise<void>; onCheck: () => void };

async function publishStory(
  api: Pick<GarageApi, 'storyUpload' | 'stories'>,
  { request, post, earlierAttempts }: StoryPublication,
  { lastSent, onSend, onCheck }: Progress,
): Promise<Outcome> {
  const isPublished = (story: Story, attempts: readonly StoryAttempt[]) =>
    storyStatus(story).kind === 'active' &&
    (post ? isStoryOf(post, story) : attempts.some((attempt) => matchesAttempt(attempt, story)));
  const fetchStories = () => api.stories(request.group_id, 2);
  const now: StoryAttempt = { sentAt: Date.now(), title: request.title ?? null };
  const polling = { everyMs: PUBLISH_CHECK_INTERVAL_MS, forMs: CHECK_WINDOW_MS };

  // The app was closed during an earlier request, which the service may still be working on.
  const timeLeft = lastSent + CHECK_WINDOW_MS - now.sentAt;
  if (timeLeft > 0) {
    onCheck();
    const findStory = async () =>
      (await fetchStories()).some((story) => isPublished(story, earlierAttempts ?? [])) ||
      undefined;
    if (await pollUntil(findStory, { ...polling, forMs: timeLeft }))
      return { ...PUBLISHED, isEarlier: true };
  }

  // If the story may be published already, a failed check must stop here: sending could publish it twice.
  const mayBePublished = post || earlierAttempts;
  const before = await fetchStories().catch((error) => {
    if (mayBePublished) throw error;
    return [];
  });
  if (mayBePublished && before.some((story) => isPublished(story, earlierAttempts ?? []))) {
    return { ...PUBLISHED, isEarlier: true };
  }

  await onSend();
  try {
    return await api.storyUpload(request);
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    onCheck();
    const known = before.map(({ id }) => id);
    const findStory = async () =>
      (await fetchStories()).some(
        (story) => !known.includes(story.id) && isPublished(story, [now]),
      ) || undefined;
    if (await pollUntil(findStory, polling)) return PUBLISHED;
    throw error;
  }
}

const matchesAttempt = ({ sentAt, title }: StoryAttempt, story: Story) =>
  !story.garage_item_id &&
  (story.title || null) === title &&
  Date.parse(story.published_at) > sentAt - CLOCKS_DIFFER_MS;
