import { OriginBadge } from '@/post/card/OriginBadge';
import { useAppTheme } from '@/ui/ThemeProvider';
import { PostNote } from './PostNote';
import type { PostEditor } from './usePostEditor';

/** What came of sending the post. */
export function PostOutcome({ editor: { item, isSent } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  const { status, fail_reason: reason, publish_warning: warning } = item;
  const failure = status === 'failed' || isSent ? 'Ошибка' : 'Прошлая отправка не удалась';
  return (
    <>
      {reason ? <PostNote text={`${failure}: ${reason}`} color={colors.err} /> : null}
      <OriginBadge originVkRef={item.origin_vk_ref} originClearedAt={item.origin_cleared_at} />
      {warning ? <PostNote text={`Вышел, но: ${warning}`} color={colors.warn} /> : null}
    </>
  );
}
