import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';

type Props = {
  isFirst: boolean;
  isLast: boolean;
  onMove: (step: number) => void;
};

/** Move a text or a sticker up or down in its list. */
export const MoveButtons = ({ isFirst, isLast, onMove }: Props) => (
  <View style={styles.buttons}>
    <IconButton icon={ChevronUp} label="Выше" disabled={isFirst} onPress={() => onMove(-1)} />
    <IconButton icon={ChevronDown} label="Ниже" disabled={isLast} onPress={() => onMove(1)} />
  </View>
);

const styles = StyleSheet.create({
  // Without the space around the icons, so that all of a card's head fits into one line.
  buttons: { flexDirection: 'row', alignItems: 'center', marginHorizontal: -Spacing.sm },
});
