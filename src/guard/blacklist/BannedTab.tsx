import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { BannedItem } from '@/records/settings/guard';
import { AppButton } from '@/ui/kit/AppButton';
import { QueryList } from '@/ui/list/QueryList';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { useUnban } from '../data/bans';
import { AddToBlacklistSheet } from './AddToBlacklistSheet';
import { BannedCard } from './BannedCard';
import { useBanned } from './banned';

/** The blacklist of a community, to look through, extend and shorten. */
export function BannedTab({ gid }: { gid: string }) {
  const { nameIfElsewhere } = useActiveGroup();
  const banned = useBanned(gid);
  const unban = useUnban(gid);
  const [openings, setOpenings] = useState(0);
  const [opening, setOpening] = useState<number>();

  async function askToUnban({ owner_id, name, end_date }: BannedItem) {
    const shownName = name || `id${owner_id}`;
    const isAgreed = await showConfirm({
      title: `Разблокировать: ${shownName}?`,
      message: 'Он снова сможет комментировать и писать в сообщество',
      yes: 'Разблокировать',
    });
    if (!isAgreed) return;
    try {
      await unban(owner_id, end_date);
      toast.success(nameIfElsewhere('Разблокирован', gid));
    } catch (error) {
      tellError(error, `Блокировка не снята: ${shownName}`);
    }
  }

  return (
    <View style={styles.fill}>
      <QueryList
        query={banned}
        items={banned.data ?? []}
        keyExtractor={({ owner_id }) => String(owner_id)}
        renderItem={({ item }) => (
          <BannedCard gid={gid} item={item} onUnban={() => void askToUnban(item)} />
        )}
        hasMoreButton
        failed="Чёрный список не загрузился."
        hasOwnHeader
        header={
          <View style={styles.head}>
            <AppButton
              title="Добавить в чёрный список"
              variant="secondary"
              onPress={() => {
                setOpening(openings + 1);
                setOpenings(openings + 1);
              }}
            />
          </View>
        }
        empty={{
          title: 'Никто не заблокирован',
          subtitle: 'Здесь появятся те, кого заблокировали вы или модератор',
        }}
      />
      <AddToBlacklistSheet
        gid={gid}
        opening={opening}
        onClose={(closed) => setOpening((now) => (now === closed ? undefined : now))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  head: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
});
