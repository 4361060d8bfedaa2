import { Image } from 'expo-image';
import { View } from 'react-native';
import { getAvatarTint } from '@/ui/colors/getAvatarTint';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = { name: string; photo?: string | null; size?: number };

/** The avatar of a community or person: the photo, or the name's first letter. */
export function AppAvatar({ name, photo, size = 36 }: Props) {
  const { colorScheme } = useAppTheme();
  const shape = { width: size, height: size, borderRadius: size * 0.28 };
  if (photo) {
    return <Image source={photo} recyclingKey={photo} cachePolicy="memory-disk" style={shape} />;
  }
  const { fill, ink } = getAvatarTint(name, colorScheme);
  return (
    <View
      aria-hidden
      style={[shape, { backgroundColor: fill, alignItems: 'center', justifyContent: 'center' }]}
    >
      <AppText
        weight="semibold"
        // The letter must fit into its square.
        allowFontScaling={false}
        style={{ color: ink, fontSize: size * 0.42 }}
      >
        {(Array.from(name.trim())[0] ?? '').toUpperCase()}
      </AppText>
    </View>
  );
}
