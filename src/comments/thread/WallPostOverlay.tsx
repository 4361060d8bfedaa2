import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { VkApiError } from '@/core/api/VkApiError';
import { hasAdminToken, type VkProxyClient } from '@/core/api/vkProxy';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { VK_DOMAIN } from '@/core/vkHosts';
import { WallPostSchema } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { readVkItems } from '@/vk/vkPages';
import { WallPostDetail } from './WallPostDetail';

type Props = {
  /** The owner id, an underscore and the post id. */
  vkPostId: string;
  onBack: () => void;
};

/** One published post by its address, whatever community is active. */
export function WallPostOverlay({ vkPostId, onBack }: Props) {
  const vk = useAdminVkApi();
  const { data: settings } = useSettings({ snapshot: true });
  const groupIds = settings?.groups.map(({ group_id }) => group_id) ?? [];
  const { data, error, refetch } = useQuery({
    queryKey: ['vk-wall-post', vkPostId, groupIds.join(',')],
    queryFn: vk ? ({ client }) => loadPost(client, vk, vkPostId, groupIds) : skipToken,
    // Should the list of communities change meanwhile, the post stays on screen.
    placeholderData: (held, query) => (query?.queryKey[1] === vkPostId ? held : undefined),
    staleTime: 0,
    retry: (tries, error) => tries < 2 && !wasRefusedByVk(error),
    meta: { silent: true },
  });

  const hasNoKey = settings !== undefined && !hasAdminToken(settings);
  const isNotToBeSeen = hasNoKey || data?.post === null || (!data && wasRefusedByVk(error));
  const leadToVk = useEffectEvent(() => {
    toast.error('Не удалось загрузить пост');
    void openContentUrl(`https://${VK_DOMAIN}/wall${vkPostId}`);
    onBack();
  });
  useEffect(() => {
    if (isNotToBeSeen) leadToVk();
  }, [isNotToBeSeen]);

  if (data?.post) {
    return <WallPostDetail {...data} post={data.post} onBack={onBack} />;
  }
  return (
    <View style={styles.fill}>
      <ScreenHeader title="Запись" onBack={onBack} />
      {error && !isNotToBeSeen ? (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />
      ) : (
        <ListSkeleton />
      )}
    </View>
  );
}

/** VK's temporary faults are none. */
const wasRefusedByVk = (error: unknown) => error instanceof VkApiError && !error.isUnsure;

async function loadPost(
  client: QueryClient,
  vk: VkProxyClient,
  vkPostId: string,
  groupIds: readonly string[],
) {
  const asked = { posts: vkPostId, extended: 1, fields: 'photo_100' };
  const reply = await vk.call<{ response?: unknown } | null>('wall.getById', asked);
  const { items, authors } = readVkItems(reply?.response ?? reply, WallPostSchema);
  const post = items.find(({ is_deleted }) => !is_deleted) ?? null;
  return { post, authors, groupId: post ? await ownerOf(client, vk, post, groupIds) : undefined };
}

/** The one of the user's communities on whose wall the post stands. */
async function ownerOf(
  client: QueryClient,
  vk: VkProxyClient,
  { owner_id }: { owner_id: number },
  groupIds: readonly string[],
): Promise<string | undefined> {
  for (const groupId of groupIds) {
    const owner = await getCommunityOwnerId(client, vk, groupId).catch(() => null);
    if (owner === String(owner_id)) return groupId;
  }
  return undefined;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
