import { StyleSheet, View } from 'react-native';
import { Radius } from '../tokens';
import { AppText } from './AppText';

type Props = { text: string; side?: 'left' | 'right' };

/** A short text in a lower corner of a picture, such as the duration of a video. */
export const PictureLabel = ({ text, side = 'right' }: Props) => (
  <View style={[styles.label, { [side]: 6 }]}>
    <AppText variant="tiny" style={styles.text}>
      {text}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  label: {
    position: 'absolute',
    bottom: 6,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  text: { color: '#FFFFFF' },
});
