import { StyleSheet } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { hasOwnComment } from './describeActiveOptions';
import type { PostEditor } from './usePostEditor';

/**
 * The community's own first comment, written together with the post, which closes the comments after it. Here it can
 * only be removed.
 */
export function OwnCommentOption({ editor: { session, item } }: { editor: PostEditor }) {
  if (!hasOwnComment(item)) return null;
  const text = item.auto_comment_text || 'Видео';
  async function askToRemove() {
    const isAgreed = await showConfirm({
      title: 'Убрать комментарий?',
      message: `${text}\n\nКомментарии под постом будут открыты.`,
      yes: 'Убрать',
      isDestructive: true,
    });
    if (!isAgreed) return;
    await session.change({
      auto_comment_text: null,
      auto_comment_attachments: null,
      close_comments: false,
    });
  }
  return (
    <>
      <CheckRow
        label="Комментарий и закрыть"
        checked
        showSeparator={false}
        onToggle={() => void askToRemove()}
      />
      <AppText variant="note" style={styles.text}>
        {text}
      </AppText>
    </>
  );
}

const styles = StyleSheet.create({ text: { paddingBottom: Spacing.md } });
