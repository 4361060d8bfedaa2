import { Image } from 'expo-image';
import { View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';

/** Many names begin with a quotation mark. */
const LETTER_OR_EMOJI = /[\p{L}\p{N}\p{Extended_Pictographic}]/u;

type Props = { name: string; photo?: string | null; size?: number };

/** The avatar of a community or person: the photo, or the name's first letter. */
export function AppAvatar({ name, photo, size = 36 }: Props) {
  const { colorScheme } = useAppTheme();
  const shape = { width: size, height: size, borderRadius: size * 0.28 };
  if (photo) {
    return (
      <Image
        source={photo}
        recyclingKey={photo}
        cachePolicy="memory-disk"
        // Its name stands beside it.
        accessibilityLabel=""
        style={shape}
      />
    );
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
        {(LETTER_OR_EMOJI.exec(name)?.[0] ?? '?').toUpperCase()}
      </AppText>
    </View>
  );
}

const TINTS = {
  light: [
    { fill: '#dfe7f3', ink: '#34517e' },
    { fill: '#dceee4', ink: '#27603f' },
    { fill: '#f1e7d3', ink: '#775616' },
    { fill: '#eae2f3', ink: '#5d427f' },
    { fill: '#f4e1dc', ink: '#87402f' },
    { fill: '#d8ecec', ink: '#1c5f60' },
  ],
  dark: [
    { fill: '#25354e', ink: '#b4cbee' },
    { fill: '#203e2e', ink: '#a8d8bc' },
    { fill: '#43361d', ink: '#e2c78f' },
    { fill: '#382b4a', ink: '#d2bdea' },
    { fill: '#4a2b24', ink: '#eebbad' },
    { fill: '#1c4041', ink: '#a2d6d6' },
  ],
} as const;

/** The colours of the avatar of a community or person without a picture, always the same for an id. */
function getAvatarTint(id: string | number, colorScheme: 'light' | 'dark') {
  const tints = TINTS[colorScheme];
  let sum = 0;
  for (const letter of String(id)) sum = (sum * 31 + letter.charCodeAt(0)) % 9973;
  return tints[sum % tints.length] ?? tints[0];
}
