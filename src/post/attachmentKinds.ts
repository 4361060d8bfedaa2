import type { LucideIcon } from 'lucide-react-native';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import ExternalLink from 'lucide-react-native/icons/external-link';
import FileText from 'lucide-react-native/icons/file-text';
import Images from 'lucide-react-native/icons/images';
import Music from 'lucide-react-native/icons/music';
import Paperclip from 'lucide-react-native/icons/paperclip';
import PenLine from 'lucide-react-native/icons/pen-line';
import Play from 'lucide-react-native/icons/play';
import Repeat2 from 'lucide-react-native/icons/repeat-2';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';

type Kind = { icon: LucideIcon; name: string; badge?: string };

/** Attachments other than photos and videos, by VK's type names. */
export const attachmentKinds: Readonly<Record<string, Kind>> = {
  doc: { icon: Paperclip, name: 'Документ', badge: 'Док' },
  audio: { icon: Music, name: 'Аудио' },
  link: { icon: ExternalLink, name: 'Ссылка' },
  poll: { icon: ChartColumn, name: 'Опрос' },
  market: { icon: ShoppingBag, name: 'Товар' },
  market_album: { icon: ShoppingBag, name: 'Подборка товаров' },
  clip: { icon: Play, name: 'Клип' },
  album: { icon: Images, name: 'Альбом' },
  page: { icon: FileText, name: 'Страница' },
  note: { icon: FileText, name: 'Заметка' },
  article: { icon: FileText, name: 'Статья' },
  graffiti: { icon: PenLine, name: 'Граффити' },
  wall: { icon: Repeat2, name: 'Репост' },
};

/** For kinds that VK has added since. */
export const unknownKind: Kind = { icon: Paperclip, name: 'Вложение' };

/** For a `BadgeRow`: one for each kind, in the order of `counts`. */
export const attachmentBadges = (counts: Readonly<Record<string, number>>) =>
  Object.entries(counts).flatMap(([type, count]) => {
    const kind = attachmentKinds[type];
    if (!kind || count === 0) return [];
    const { icon, name, badge = name } = kind;
    return { icon, label: count > 1 ? `${badge} ×${count}` : badge };
  });

const mediaNames: Readonly<Record<string, string>> = { photo: 'Фото', video: 'Видео' };

/** Names all attachments of a post within a sentence: "фото (3), опрос". */
export function listAttachments(attachments: readonly { type: string }[]): string {
  const types = attachments.map(({ type }) => type);
  const describe = (type: string) => {
    const name = mediaNames[type] ?? (attachmentKinds[type] ?? unknownKind).name;
    const count = types.filter((each) => each === type).length;
    return name.toLowerCase() + (count > 1 ? ` (${count})` : '');
  };
  return [...new Set(types)].map(describe).join(', ');
}

/** Names what of a post or message does not get into the new post made from it; empty if everything does. */
export const describeLeftOut = (attachments: readonly { type: string }[]): string =>
  attachments.length > 0 ? `Не перенесено: ${listAttachments(attachments)}` : '';
