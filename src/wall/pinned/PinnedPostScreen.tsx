import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { EditorSkeleton } from '@/post/frame/EditorSkeleton';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { PinEditor } from './PinEditor';
import { fetchPinned, type Pinned } from './pinnedPost';
import { usePinForm } from './usePinForm';

type Props = { onBack: () => void };

/** Edits the pinned post of the community that was active when the screen was opened. */
export function PinnedPostScreen({ onBack }: Props) {
  const vk = useAdminVkApi();
  const { activeGroupId } = useActiveGroup();
  const [groupId, setGroupId] = useState(activeGroupId);
  if (!groupId && activeGroupId) setGroupId(activeGroupId);
  if (vk && groupId) return <LoadedPin vk={vk} groupId={groupId} onBack={onBack} />;
  return <PinPlaceholder onBack={onBack} />;
}

type PlaceholderProps = Props & { groupId?: string; error?: Error | null; onRetry?: () => void };

function PinPlaceholder({ groupId, onBack, error, onRetry }: PlaceholderProps) {
  const { colors } = useAppTheme();
  useBackPress(onBack);
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Закреп" groupId={groupId} onBack={onBack}>
        <HelpBeacon topic="pinned" />
      </ScreenHeader>
      {error ? (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={onRetry} />
      ) : (
        <EditorSkeleton />
      )}
    </View>
  );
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

const styles = StyleSheet.create({ screen: { flex: 1 } });
