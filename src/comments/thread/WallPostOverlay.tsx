/*
 * Loads one post by its id and passes it to the detail view, or closes itself if the post can't be
 * had. The query fetches the post first and then looks for the account's community that owns the
 * wall, which decides whether answering and deleting are offered. An effect follows the result: it
 * remembers that a post was shown, or leaves with a message that depends on this. Until there is a
 * post, a skeleton or an error with a retry stands in its place.
 */
import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { copyAnswerOfDeletedPost } from '@/comments/answers/answers';
import { OPENED_POST } from '@/comments/answers/useReplyTransport';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { WallPostSchema } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi, useIsVkMissing } from '@/vk/useAdminVkApi';
import { readVkItems } from '@/vk/vkPages';
import { getWallPostUrl } from '@/vk/wallPost';
import { WallPostDetail } from './WallPostDetail';

type Props = {
  /** `<owner id>_<post id>`. */
  vkPostId: string;
  onBack: () => void;
};

/** Opens a published post by its id, independently of the active community. */
export function WallPostOverlay({ vkPostId, onBack }: Props) {
  const vk = useAdminVkApi();
  const { data: settings } = useSettings({ snapshot: true });
  // The ids are part of the query key, so adding or removing a community fetches again and the
  // owner is looked up anew.
  const groupIds = settings?.groups.map(({ group_id }) => group_id) ?? [];
  const { data, error, refetch } = useQuery({
    queryKey: [...OPENED_POST, vkPostId, groupIds.join(',')],
    queryFn: vk ? ({ client }) => fetchPost(client, vk, vkPostId, groupIds) : skipToken,
    // Keep showing the post while it is refetched for a changed list of communities.
    placeholderData: (previous, query) => (query?.queryKey[1] === vkPostId ? previous : undefined),
    staleTime: 0,
    // A post that was missing once must not close the next opening too.
    gcTime: 0,
    // `tries` starts at 0, so a temporary error is tried three times in all. A refusal by VK would
    // only repeat itself and ends at once.
    retry: (tries, error) => tries < 2 && !wasRefusedByVk(error),
    meta: { silent: true },
  });

  const isVkMissing = useIsVkMissing();
  // `null` means that VK answered without a usable post, while `undefined` means no answer yet. A
  // refusal counts only without data, so a failed refetch doesn't close a post that is on screen.
  const isUnavailable = isVkMissing || data?.post === null || (!data && wasRefusedByVk(error));
  const wasShown = useRef(false);
  // Leaves first and explains afterwards. A copied answer ends it there, a post that had been
  // shown is reported as deleted, and in the remaining cases the post's page is opened instead.
  const close = useEffectEvent(async () => {
    onBack();
    if (data?.post === null && (await copyAnswerOfDeletedPost(vkPostId))) return;
    if (wasShown.current && !isVkMissing) return toast.info('Запись удалена');
    toast.error('Не удалось загрузить пост');
    void openContentUrl(getWallPostUrl(vkPostId));
  });
  useEffect(() => {
    // An effect event is used for closing, so a new `onBack` from the parent doesn't run this
    // effect again and close twice.
    if (isUnavailable) void close();
    else if (data?.post) wasShown.current = true;
  }, [isUnavailable, data]);

  if (data?.post) {
    return <WallPostDetail {...data} post={data.post} onBack={onBack} />;
  }
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Запись" onBack={onBack} />
      {error && !isUnavailable ? (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />
      ) : (
        <ListSkeleton />
      )}
    </View>
  );
}

/** False for temporary errors of VK. */
const wasRefusedByVk = (error: unknown) => error instanceof VkApiError && !error.isUnsure;

async function fetchPost(
  client: QueryClient,
  vk: VkProxyClient,
  vkPostId: string,
  groupIds: readonly string[],
) {
  const params = { posts: vkPostId, extended: 1, fields: 'photo_100' };
  const reply = await vk.call<{ response?: unknown } | null>('wall.getById', params);
  // Accepts the list both inside a `response` field and as the reply itself.
  const { items, authors } = readVkItems(reply?.response ?? reply, WallPostSchema);
  // A post marked as deleted is treated like an empty reply: both give `null`, which closes the
  // overlay.
  const post = items.find(({ is_deleted }) => !is_deleted) ?? null;
  return {
    post,
    authors,
    groupId: post ? await findOwnGroupId(client, vk, post, groupIds) : undefined,
  };
}

/** Finds the account's community that owns the wall. */
async function findOwnGroupId(
  client: QueryClient,
  vk: VkProxyClient,
  { owner_id }: { owner_id: number },
  groupIds: readonly string[],
): Promise<string | undefined> {
  for (const groupId of groupIds) {
    // A failed lookup becomes `null`, which equals no owner id, so one broken community doesn't
    // stop the search. If none matches, the post still opens, without answering or deleting.
    const owner = await getCommunityOwnerId(client, vk, groupId).catch(() => null);
    if (owner === String(owner_id)) return groupId;
  }
  return undefined;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
