import { useQuery } from '@tanstack/react-query';
import { useActiveGroup } from '@/core/community/activeGroup';
import { EditorPlaceholder } from '@/post/frame/EditorPlaceholder';
import { CoverEditor } from './CoverEditor';
import { type CoverDesign, fetchDesign, getDesignKey } from './coverDesign';
import { useCoverForm } from './useCoverForm';

type Props = { onBack: () => void };

/** The cover of the community that was active when the screen was opened. */
export function CoverEditorScreen({ onBack }: Props) {
  const { activeGroupId } = useActiveGroup();
  if (!activeGroupId) return <Placeholder onBack={onBack} />;
  return <LoadedCover key={activeGroupId} groupId={activeGroupId} onBack={onBack} />;
}

type PlaceholderProps = Props & { groupId?: string; error?: Error | null; onRetry?: () => void };

const Placeholder = (props: PlaceholderProps) => (
  <EditorPlaceholder title="Редактор обложки" topic="cover" {...props} />
);

type LoadedProps = Props & { groupId: string };

function LoadedCover(props: LoadedProps) {
  const { groupId, onBack } = props;
  const { data, error, refetch } = useQuery({
    queryKey: getDesignKey(groupId),
    queryFn: () => fetchDesign(groupId),
    // Loaded once per opening: a refetch would replace what is being edited.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: 1,
    meta: { silent: true },
  });
  if (data) return <OpenedCover {...props} loaded={data} />;
  return <Placeholder {...{ groupId, onBack, error }} onRetry={() => void refetch()} />;
}

function OpenedCover({ loaded, ...props }: LoadedProps & { loaded: CoverDesign }) {
  const form = useCoverForm(props.groupId, loaded);
  if (form) return <CoverEditor {...props} form={form} />;
  return <Placeholder groupId={props.groupId} onBack={props.onBack} />;
}
