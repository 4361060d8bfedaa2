import { StyleSheet } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { hasOwnComment } from './describeActiveOptions';
import type { PostEditor } from './usePostEditor';

/** The community's own first comment, written together with the post. Here it can only be removed. */
export function OwnCommentOption({ editor: { session, item } }: { editor: PostEditor }) {
  if (!hasOwnComment(item)) return null;
  const text = item.auto_comment_text || 'Видео';
  async function askToRemove() {
    const question = { title: 'Убрать комментарий?', message: text, yes: 'Убрать' };
    if (!(await showConfirm({ ...question, isDestructive: true }))) return;
    await session.change({ auto_comment_text: null, auto_comment_attachments: null });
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
