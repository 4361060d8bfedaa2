import { useQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { EditorPlaceholder } from '@/post/frame/EditorPlaceholder';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { PinEditor } from './PinEditor';
import { fetchPinned, type Pinned } from './pinnedPost';
import { usePinForm } from './usePinForm';

type Props = { onBack: () => void };

/** Edits the pinned post of the community that was active when the screen was opened. */
export function PinnedPostScreen({ onBack }: Props) {
  const vk = useAdminVkApi();
  const { activeGroupId } = useActiveGroup();
  if (vk && activeGroupId) {
    return <LoadedPin key={activeGroupId} vk={vk} groupId={activeGroupId} onBack={onBack} />;
  }
  return <PinPlaceholder onBack={onBack} />;
}

type PlaceholderProps = Props & { groupId?: string; error?: Error | null; onRetry?: () => void };

function PinPlaceholder(props: PlaceholderProps) {
  return <EditorPlaceholder title="Закреп" topic="pinned" {...props} />;
}

type LoadedProps = Props & { vk: VkProxyClient; groupId: string };

function LoadedPin({ vk, groupId, onBack }: LoadedProps) {
  const { data, error, refetch } = useQuery({
    queryKey: ['vk-pinned', groupId],
    queryFn: ({ client }) => fetchPinned(client, vk, groupId),
    // Loaded once per opening: a refetch would replace what is being written.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: 1,
    meta: { silent: true },
  });
  if (data) return <OpenedPin {...{ vk, groupId, onBack }} loaded={data} />;
  return <PinPlaceholder {...{ groupId, onBack, error }} onRetry={() => void refetch()} />;
}

type OpenedProps = LoadedProps & { loaded: Pinned };

function OpenedPin(props: OpenedProps) {
  const form = usePinForm(props.groupId, props.loaded);
  if (form) return <PinEditor {...props} form={form} />;
  return <PinPlaceholder groupId={props.groupId} onBack={props.onBack} />;
}
