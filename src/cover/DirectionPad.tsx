import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { FontFamily } from '@/ui/tokens';
import { STEP } from './coverBlock';
import { SignButton } from './SignButton';

type Place = { x_pct: number; y_pct: number };

type Props = { place: Place; onMove: (change: Partial<Place>) => void };

const within = (percent: number) => Math.min(100, Math.max(0, percent));

/** Four arrows that move a text or a sticker across the cover. */
export function DirectionPad({ place: { x_pct, y_pct }, onMove }: Props) {
  const moveDown = (step: number) => onMove({ y_pct: within(y_pct + step) });
  const moveRight = (step: number) => onMove({ x_pct: within(x_pct + step) });
  return (
    <View style={styles.pad}>
      <SignButton sign={ChevronUp} label="Сдвинуть вверх" onPress={() => moveDown(-STEP)} />
      <View style={styles.middle}>
        <SignButton sign={ChevronLeft} label="Сдвинуть влево" onPress={() => moveRight(-STEP)} />
        <View style={styles.centre}>
          <AppText variant="tiny" tone="sub" style={styles.mono}>
            {`${x_pct},${y_pct}`}
          </AppText>
        </View>
        <SignButton sign={ChevronRight} label="Сдвинуть вправо" onPress={() => moveRight(STEP)} />
      </View>
      <SignButton sign={ChevronDown} label="Сдвинуть вниз" onPress={() => moveDown(STEP)} />
    </View>
  );
}

const GAP = 4;

const styles = StyleSheet.create({
  pad: { alignItems: 'center', gap: GAP },
  middle: { flexDirection: 'row', gap: GAP },
  centre: { minWidth: 44, alignItems: 'center', justifyContent: 'center' },
  mono: { fontFamily: FontFamily.mono },
});
