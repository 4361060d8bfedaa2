import { useQueryClient } from '@tanstack/react-query';
import { AxiosError, CanceledError, isCancel } from 'axios';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { mayHaveReachedVk } from '@/core/api/mayHaveReachedVk';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { toast } from '@/core/toast';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { showAlert } from '@/platform/dialogs/alert';
import { showStoryError, showStoryResultError } from '@/post/story/storyErrors';
import { storyStatus } from '@/post/story/storyStatus';
import { useStoryErrorActions } from '@/post/story/useStoryErrorActions';
import type { GarageItem } from '@/records/posts/garage';
import type { Story, StoryPublishResult, StoryUploadRequest } from '@/records/posts/story';
import { showConfirm } from '@/ui/showConfirm';
import { fillWithLatest, warnOfNoValue } from '@/variables/variables';
import { GARAGE_KEY } from '../scope/garageScope';
import { storiesKey } from '../stories';
import { useGarageMutation } from './useGarageMutation';

export type StoryPublication = {
  /** Id of the post or draft that the story is made from. It publishes one story at a time. */
  owner: string;
  request: StoryUploadRequest;
  /** The post on the wall that the story belongs to. */
  post?: Pick<GarageItem, 'id' | 'vk_post_id'>;
};

/** `isEarlier`: an earlier attempt, or somebody else, had published the story already. */
type Outcome = Pick<StoryPublishResult, 'ok' | 'error' | 'hint' | 'code' | 'link_dropped'> & {
  isEarlier?: boolean;
};

const PUBLISHED: Outcome = { ok: true, error: null, hint: null, code: null, link_dropped: false };

const uploads = createOnceRunner('story_uploads');

/** A draft can go to another community while the outcome in the first one is unknown. */
const getUploadId = (owner: string, groupId: string | null | undefined) => `${owner}_${groupId}`;

/** The status of the story that is made from a post or draft. */
export const useStoryUpload = (owner: string, groupId: string | null | undefined) =>
  uploads.useStatus(getUploadId(owner, groupId));

const UNKNOWN_TEXT =
  'Не удалось узнать, вышла ли история. Проверьте истории сообщества, прежде чем публиковать ещё раз.';

/** After a lost reply the service may still be publishing: how long to check. */
const CHECK_WINDOW_MS = 30_000;

/** A post's own story, published together with it or by hand. */
export const isPostStory = (
  { id, vk_post_id }: Pick<GarageItem, 'id' | 'vk_post_id'>,
  story: Story,
): boolean =>
  story.garage_item_id === id || (vk_post_id !== null && story.vk_post_id === vk_post_id);

/** Publishes a story by hand, wherever the user goes meanwhile. */
export function usePublishStory() {
  const client = useQueryClient();
  const errorActions = useStoryErrorActions();
  const refetch = () => {
    for (const queryKey of [GARAGE_KEY, SETTINGS_KEY]) void client.invalidateQueries({ queryKey });
  };
  return useGarageMutation<Outcome, StoryPublication>({
    mutationFn: async (publication, { api, scope }) => {
      try {
        // In a team's garage the variables are the owner's, which only the service knows.
        const canUseVariables = scope.kind === 'personal';
        const { title, group_id: groupId } = publication.request;
        const message = await warnOfNoValue('', title, { groupId, canUseVariables });
        const question = { title: 'Проверьте переменные', message, yes: 'Всё равно опубликовать' };
        if (message && !(await showConfirm(question))) throw new CanceledError();
        return await publishStory(
          api,
          canUseVariables ? await withValues(publication) : publication,
        );
      } finally {
        // By this list the editor offers to publish the story or to delete it.
        void client.invalidateQueries({ queryKey: storiesKey(scope) });
      }
    },
    onSuccess(outcome) {
      if (!outcome.ok) return showStoryResultError(outcome, errorActions);
      toast.success(outcome.isEarlier ? 'История уже вышла' : 'История опубликована');
      refetch();
      if (!outcome.link_dropped) return;
      showAlert('История вышла без кнопки', 'VK не принимает кнопки-ссылки для этого сообщества', [
        { text: 'Понятно' },
      ]);
    },
    onError(error) {
      if (isCancel(error)) return;
      if (!isOutcomeUnknown(error)) return showStoryError(error, errorActions);
      refetch();
      showAlert('Неизвестно, вышла ли история', UNKNOWN_TEXT);
    },
  });
}

/** Readers get the values of the variables in the title: it mostly comes from the post's text. */
async function withValues(publication: StoryPublication): Promise<StoryPublication> {
  const { request } = publication;
  const { text } = await fillWithLatest(request.title ?? '', request.group_id);
  return { ...publication, request: { ...request, title: text || null } };
}

async function publishStory(
  api: Pick<GarageApi, 'storyUpload' | 'stories'>,
  { owner, request, post }: StoryPublication,
): Promise<Outcome> {
  const id = getUploadId(owner, request.group_id);
  let isSent = false;
  const send = async () => {
    isSent = true;
    const result = await api.storyUpload(request);
    // An error without a reply counts as an unknown outcome: VK may have published the story.
    if (mayHaveReachedVk(result.error)) throw new AxiosError(result.error ?? undefined);
    return result;
  };
  const load = async () =>
    (await api.stories(request.group_id, 2)).filter(
      (story) => storyStatus(story).kind === 'active',
    );
  const toOutcome = (): Outcome => ({ ...PUBLISHED, isEarlier: !isSent });

  if (post) {
    const findDone = async () =>
      (await load()).some((story) => isPostStory(post, story)) ? toOutcome() : undefined;
    return uploads.change(id, {
      findDone,
      // Another device can have published it since the editor was opened.
      send: async () => (await findDone()) ?? send(),
      waitMs: CHECK_WINDOW_MS,
    });
  }
  const result = await uploads.create(id, {
    load,
    body: request.title || null,
    isCreatedFrom: (story, title) => !story.garage_item_id && (story.title || null) === title,
    send,
    waitMs: CHECK_WINDOW_MS,
  });
  return 'ok' in result ? result : toOutcome();
}
