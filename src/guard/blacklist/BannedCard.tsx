import { StyleSheet, View } from 'react-native';
import type { BannedItem } from '@/records/settings/guard';
import { CardActions, CardButton } from '@/ui/card/CardButton';
import { CardFrame } from '@/ui/card/CardFrame';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useIsUnbanning } from '../data/bans';
import { untilLabel } from '../data/banTerms';

const REASONS = [
  'другое',
  'спам',
  'оскорбление участников',
  'нецензурные выражения',
  'сообщения не по теме',
];

const reasonLabel = ({ reason, comment }: BannedItem) =>
  [REASONS[reason], comment.trim()].filter(Boolean).join(' · ');

type Props = { gid: string; item: BannedItem; onUnban: () => void };

/** One entry of the blacklist. */
export function BannedCard({ gid, item, onUnban }: Props) {
  const busy = useIsUnbanning(gid, item.owner_id);
  const reason = reasonLabel(item);
  return (
    <CardFrame subject={item.name || `id${item.owner_id}`}>
      <View style={styles.owner}>
        <AppAvatar name={item.name || '?'} photo={item.photo} />
        <View style={styles.texts}>
          <AppText variant="action">{item.name || `id${item.owner_id}`}</AppText>
          <AppText variant="note" tone="sub">
            {untilLabel(item.end_date, 'd MMM yyyy г.')}
          </AppText>
          {reason !== '' && (
            <AppText variant="note" tone="sub" numberOfLines={2}>
              {reason}
            </AppText>
          )}
        </View>
      </View>
      <CardActions>
        <CardButton
          label="Разблокировать"
          variant="main"
          edge="left"
          busy={busy}
          onPress={onUnban}
        />
      </CardActions>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  owner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 2,
    paddingTop: Spacing.md,
  },
  texts: { flex: 1, gap: 2 },
});
