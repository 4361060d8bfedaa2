/*
 * Draws the row of buttons that turn a comment, or one part of it, into a draft for a new post.
 * findUsableParts decides which buttons appear and which are disabled; a press builds the draft
 * and hands it to `onUseInPost`, which does the rest.
 */
import type { LucideIcon } from 'lucide-react-native';
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Video from 'lucide-react-native/icons/video';
import { StyleSheet, View } from 'react-native';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import {
  type CommentPart,
  createDraftFromComment,
  findUsableParts,
} from './createDraftFromComment';
import type { ShownComment } from './ShownComment';

type Part = { part: CommentPart; icon: LucideIcon; label: string; isAlwaysShown?: boolean };

/**
 * Text and photo buttons keep their place even when disabled, while the other two appear only when
 * usable. A comment with just one photo therefore shows a disabled text button and an active photo
 * button.
 */
const PARTS: Part[] = [
  { part: 'text', icon: FileText, label: 'Текст в новость', isAlwaysShown: true },
  { part: 'photos', icon: ImageIcon, label: 'Фото в новость', isAlwaysShown: true },
  { part: 'videos', icon: Video, label: 'Видео в новость' },
  { part: 'all', icon: Paperclip, label: 'Всё в новость' },
];

type Props = { comment: ShownComment; onUseInPost: (draft: CreativityDraft) => void };

/** Buttons that start a new post with parts of a comment. */
export function UseInPostButtons({ comment, onUseInPost }: Props) {
  const usable = findUsableParts(comment);
  return (
    <View style={styles.row}>
      {PARTS.filter(({ part, isAlwaysShown }) => usable[part] || isAlwaysShown).map(
        ({ part, icon, label }) => (
          <IconButton
            key={part}
            icon={icon}
            label={label}
            size="sm"
            tone="sub"
            disabled={!usable[part]}
            onPress={() => onUseInPost(createDraftFromComment(comment, part))}
          />
        ),
      )}
    </View>
  );
}

/**
 * The automatic left margin pushes the row to the right end of a parent that lays out in a row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginLeft: 'auto', marginRight: -Spacing.sm },
});
