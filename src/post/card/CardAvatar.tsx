import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius } from '@/ui/tokens';

/** A name's first letter, or the photo where there is one. */
export function CardAvatar({ name, photo }: { name: string; photo?: string }) {
  const { colors } = useAppTheme();
  if (photo) {
    return (
      <Image source={photo} recyclingKey={photo} cachePolicy="memory-disk" style={styles.avatar} />
    );
  }
  return (
    <View style={[styles.avatar, { backgroundColor: colors.accent }]} aria-hidden>
      <Text style={[styles.letter, { color: colors.onAccent }]}>
        {(Array.from(name)[0] ?? '').toUpperCase()}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  avatar: {
    width: 36,
    height: 36,
    borderRadius: Radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  letter: { fontSize: FontSize.lg, fontWeight: '700' },
});
