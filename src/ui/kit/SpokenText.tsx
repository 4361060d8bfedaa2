import { StyleSheet, Text } from 'react-native';

/** A text for screen readers alone: what others see without words, such as by a side or a colour. */
export const SpokenText = ({ children }: { children: string }) => (
  <Text style={styles.unseen}>{children}</Text>
);

const styles = StyleSheet.create({
  // Android's screen reader passes over what has no size or no opacity.
  unseen: {
    position: 'absolute',
    width: 1,
    height: 1,
    overflow: 'hidden',
    fontSize: 1,
    color: 'transparent',
    userSelect: 'none',
  },
});
