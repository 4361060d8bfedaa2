import { useStore } from 'zustand';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; onClose: () => void };

export function EditorPreview({ editor: { draft, item, env, sourceLine }, onClose }: Props) {
  const text = useDraftTextValue(draft.text);
  const attachments = useStore(draft.store, (fields) => fields.attachments);
  return (
    <PostPreviewModal
      visible
      onClose={onClose}
      text={sourceLine ? `${text}\n\n${sourceLine}` : text}
      attachments={attachments}
      groupName={env.groupName}
      scheduledAt={item.scheduled_at}
      vkPostId={item.vk_post_id}
      sourceUrl={item.source_url}
      hasVariables={env.canUseVariables}
    />
  );
}
