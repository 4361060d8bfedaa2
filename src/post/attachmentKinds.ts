import type { LucideIcon } from 'lucide-react-native';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Music from 'lucide-react-native/icons/music';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';

type Kind = { icon: LucideIcon; name: string; badge?: string };

/** Attachments other than photos and videos, by VK's type names. */
export const attachmentKinds: Readonly<Record<string, Kind>> = {
  doc: { icon: Paperclip, name: 'Документ', badge: 'Док' },
  audio: { icon: Music, name: 'Аудио' },
  link: { icon: ExternalLink, name: 'Ссылка' },
  poll: { icon: ChartColumn, name: 'Опрос' },
  market: { icon: ShoppingBag, name: 'Товар' },
};

/** For a `BadgeRow`: one for each kind, in the order of `counts`. */
export const attachmentBadges = (counts: Readonly<Record<string, number>>) =>
  Object.entries(counts).flatMap(([type, count]) => {
    const kind = attachmentKinds[type];
    if (!kind || count === 0) return [];
    const { icon, name, badge = name } = kind;
    return { icon, label: count > 1 ? `${badge} ×${count}` : badge };
  });
