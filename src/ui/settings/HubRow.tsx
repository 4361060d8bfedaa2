import type { LucideIcon } from 'lucide-react-native';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { CountPill } from '@/ui/kit/CountPill';

type Props = {
  icon: LucideIcon;
  title: string;
  subtitle?: string;
  onPress: () => void;
  badge?: number;
  badgeTone?: 'default' | 'error';
  topic?: HelpTopic;
};

/** A row with an icon that leads to a page. */
export function HubRow({ icon, badge, badgeTone = 'default', ...row }: Props) {
  return (
    <AppRow
      {...row}
      left={<AppIcon icon={icon} tone="text" />}
      right={<CountPill count={badge} isError={badgeTone === 'error'} />}
      rightLabel={badge ? String(badge) : undefined}
      hasChevron
    />
  );
}
