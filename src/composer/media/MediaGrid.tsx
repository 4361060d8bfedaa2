/*
 * Lays out media cards and lets a held card be dragged to another slot. Each card reports its
 * measured place, and from these the grid works out which slot the finger is over and how far the
 * other cards must shift to make room. The dragged card follows the finger through shared values,
 * without a render for each movement, while the grid's state changes only when the target slot
 * does. The order of the cards is the parent's: a drop just reports the card's id and its new
 * index.
 */
import { useState } from 'react';
import { type LayoutRectangle, StyleSheet, View } from 'react-native';
import { GestureDetector, usePanGesture } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { hapticMedium, hapticSelection } from '@/platform/haptics';
import { Spacing } from '@/ui/tokens';
import { MediaCardView } from './MediaCardView';
import type { MediaCard } from './mediaState';
import { HOLD_MS, slotAt, slotOf } from './slots';

/**
 * Both are indexes into cards: where the dragged card started and where it would land now.
 */
type Drag = { from: number; to: number };

type Props = {
  cards: MediaCard[];
  disabled: boolean;
  onOpen: (url: string) => void;
  onRemove: (card: MediaCard) => void;
  onRetry: (id: string) => void;
  onMove: (id: string, to: number) => void;
};

/** The cards in rows; one that is held long enough can be dragged to another place. */
export function MediaGrid({ cards, onMove, ...card }: Props) {
  // Kept by card id, so a place can be looked up whatever the order; a card that is not measured
  // yet has none.
  const [places, setPlaces] = useState<Record<string, LayoutRectangle>>({});
  const [drag, setDrag] = useState<Drag>();
  const slots = cards.map(({ id }) => places[id]);

  function drop() {
    const dragged = drag && cards[drag.from];
    setDrag(undefined);
    // Letting go over the starting slot is no move, so the parent is not called.
    if (dragged && drag.to !== drag.from) onMove(dragged.id, drag.to);
  }

  function dragTo(from: number, x: number, y: number) {
    const to = slotAt(slots, from, x, y);
    // Movement reports come in a stream; those within the same slot stop here, without a render or
    // a haptic tick.
    if (drag?.from === from && drag.to === to) return;
    // The first call of a drag finds no drag state and gives the stronger tick; later changes of
    // slot give the light one.
    (drag ? hapticSelection : hapticMedium)();
    setDrag({ from, to });
  }

  if (cards.length === 0) return null;
  return (
    <View style={styles.grid}>
      {cards.map((each, index) => {
        const own = slots[index];
        // The slot this card moves to while another is dragged. With its own slot at x 0 and the
        // next at x 108 in the same row, the shift is 108 to the right and 0 down. The dragged
        // card keeps its own slot here, as its movement comes from the gesture.
        const next = drag && drag.from !== index ? slots[slotOf(index, drag)] : own;
        return (
          <DraggableCard
            key={each.id}
            isEnabled={!card.disabled && cards.length > 1}
            isDragged={drag?.from === index}
            isDragging={drag !== undefined}
            shift={own && next ? { x: next.x - own.x, y: next.y - own.y } : { x: 0, y: 0 }}
            onPlace={(place) => setPlaces((all) => ({ ...all, [each.id]: place }))}
            onDrag={(x, y) => dragTo(index, x, y)}
            onDrop={drop}
          >
            <MediaCardView card={each} number={index + 1} {...card} />
          </DraggableCard>
        );
      })}
    </View>
  );
}

type DraggableProps = {
  children: React.ReactNode;
  isEnabled: boolean;
  isDragged: boolean;
  isDragging: boolean;
  /** Where the card makes room for the dragged one. */
  shift: { x: number; y: number };
  /**
   * Layout leaves transforms out, so a card that has been shifted aside still reports its resting
   * place.
   */
  onPlace: (place: LayoutRectangle) => void;
  onDrag: (x: number, y: number) => void;
  onDrop: () => void;
};

function DraggableCard({
  children,
  isEnabled,
  isDragged,
  isDragging,
  shift,
  onPlace,
  onDrag,
  onDrop,
}: DraggableProps) {
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const pulled = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }],
  }));
  const gesture = usePanGesture({
    enabled: isEnabled,
    activateAfterLongPress: HOLD_MS,
    onActivate: () => {
      // Marks the card as dragged as soon as the hold is recognised, before the finger moves. The
      // grid's state lives on the React Native thread, so the gesture's callbacks reach it through
      // scheduleOnRN.
      scheduleOnRN(onDrag, 0, 0);
    },
    onUpdate: (event) => {
      x.set(event.translationX);
      y.set(event.translationY);
      scheduleOnRN(onDrag, event.translationX, event.translationY);
    },
    onDeactivate: () => {
      // The offset goes back to zero before the drop is reported, so the next drag of this card
      // starts from its slot.
      x.set(0);
      y.set(0);
      scheduleOnRN(onDrop);
    },
  });
  // Renamed because x and y are already the finger's offsets in this component.
  const { x: translateX, y: translateY } = shift;
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View
        onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout)}
        style={[
          isDragged
            ? [styles.dragged, pulled]
            : {
                transform: [{ translateX }, { translateY }],
                transitionProperty: 'transform',
                // The end of a drag puts the cards where they are seen already.
                transitionDuration: isDragging ? 160 : 0,
              },
        ]}
      >
        {children}
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  dragged: { zIndex: 1, opacity: 0.9 },
});
