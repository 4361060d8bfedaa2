import { OriginBadge } from '@/post/card/OriginBadge';
import { PostNote } from './PostNote';
import type { PostEditor } from './usePostEditor';

/** What came of sending the post. */
export function PostOutcome({ editor: { item, isSent } }: { editor: PostEditor }) {
  const { status, fail_reason: reason, publish_warning: warning } = item;
  const failure = status === 'failed' || isSent ? 'Ошибка' : 'Прошлая отправка не удалась';
  return (
    <>
      {reason ? <PostNote text={`${failure}: ${reason}`} tone="err" /> : null}
      <OriginBadge originVkRef={item.origin_vk_ref} originClearedAt={item.origin_cleared_at} />
      {warning ? <PostNote text={`Вышел, но: ${warning}`} tone="warn" /> : null}
    </>
  );
}
