import type { LucideIcon } from 'lucide-react-native';
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Video from 'lucide-react-native/icons/video';
import { StyleSheet, View } from 'react-native';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { type CommentPart, draftOf, findUsableParts, type ShownComment } from './ShownComment';

type Part = { what: CommentPart; icon: LucideIcon; label: string; isAlwaysThere?: boolean };

const PARTS: Part[] = [
  { what: 'text', icon: FileText, label: 'Текст в новость', isAlwaysThere: true },
  { what: 'photos', icon: ImageIcon, label: 'Фото в новость', isAlwaysThere: true },
  { what: 'videos', icon: Video, label: 'Видео в новость' },
  { what: 'all', icon: Paperclip, label: 'Всё в новость' },
];

type Props = { comment: ShownComment; onHand: (draft: CreativityDraft) => void };

/** What of a comment can become a new post. */
export function UseInPostButtons({ comment, onHand }: Props) {
  const handable = findUsableParts(comment);
  return (
    <View style={styles.row}>
      {PARTS.filter(({ what, isAlwaysThere }) => handable[what] || isAlwaysThere).map(
        ({ what, icon, label }) => (
          <IconButton
            key={what}
            icon={icon}
            label={label}
            size="sm"
            tone="sub"
            disabled={!handable[what]}
            onPress={() => onHand(draftOf(comment, what))}
          />
        ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginLeft: 'auto', marginRight: -Spacing.sm },
});
