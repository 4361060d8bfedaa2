import { StyleSheet, View } from 'react-native';
import { Spacing } from '@/ui/tokens';
import { MediaCardView } from './MediaCardView';
import type { MediaCard } from './mediaState';

type Props = {
  cards: MediaCard[];
  disabled: boolean;
  onOpen: (url: string) => void;
  onRemove: (card: MediaCard) => void;
  onRetry: (id: string) => void;
};

export function MediaGrid({ cards, ...card }: Props) {
  if (cards.length === 0) return null;
  return (
    <View style={styles.grid}>
      {cards.map((each, index) => (
        <MediaCardView key={each.id} card={each} number={index + 1} {...card} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
