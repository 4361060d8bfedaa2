import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStoriesList } from '@/garage/data/stories';
import { ImageViewer } from '@/ui/ImageViewer';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { QueryList } from '@/ui/list/QueryList';
import { useImageViewer } from '@/ui/useImageViewer';
import { StoryCard } from './StoryCard';
import { StoryRow } from './StoryRow';
import { StoryViewersSheet } from './StoryViewersSheet';

type Props = { groupId: string | null; periodDays: number };

/** The community's stories of the period, with a card and a list of viewers for each. */
export function StoriesTab({ groupId, periodDays }: Props) {
  const list = useStoriesList(groupId, periodDays);
  const stories = list.data ?? [];
  // Sheets are drawn above all tabs, so they are hidden while another tab is shown.
  const isInFront = useIsInFront();
  const viewer = useImageViewer();
  const [card, setCard] = useState<{ id: string; hasViewersOpen?: boolean }>();
  const open = stories.find(({ id }) => id === card?.id);
  // The story left the list with a change of period or community. Its card must not reopen when it returns.
  if (card && !open) setCard(undefined);
  const shown = isInFront ? open : undefined;
  const openImage = (address: string) => viewer.open([address]);

  return (
    <View style={styles.fill}>
      <QueryList
        query={list}
        items={stories}
        order={`${groupId} ${periodDays}`}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <StoryRow story={item} onPress={({ id }) => setCard({ id })} onOpenImage={openImage} />
        )}
        header={<SectionLabel topic="stories_stats">Истории</SectionLabel>}
        hasOwnHeader
        empty={{ title: 'Нет историй', subtitle: 'За выбранный период историй не было' }}
      />
      <StoryCard
        story={shown}
        onOpenImage={openImage}
        onShowViewers={() => setCard((now) => now && { ...now, hasViewersOpen: true })}
        onDeleted={(id) => setCard((now) => (now?.id === id ? undefined : now))}
        onClose={() => setCard(undefined)}
      />
      <StoryViewersSheet
        storyId={card?.hasViewersOpen ? shown?.id : undefined}
        onClose={() => setCard((now) => now && { id: now.id })}
      />
      <ImageViewer {...viewer.shown} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
