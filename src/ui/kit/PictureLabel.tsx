import { StyleSheet } from 'react-native';
import { Radius } from '../tokens';
import { AppText } from './AppText';

type Props = { text: string; side?: 'left' | 'right' };

/** A short text in a lower corner of a picture, such as the duration of a video. */
export const PictureLabel = ({ text, side = 'right' }: Props) => (
  <AppText variant="tiny" style={[styles.label, { [side]: 6 }]}>
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  label: {
    position: 'absolute',
    bottom: 6,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.6)',
    color: '#FFFFFF',
  },
});
