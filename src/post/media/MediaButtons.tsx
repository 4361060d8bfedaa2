import ChartColumn from 'lucide-react-native/icons/chart-column';
import Clipboard from 'lucide-react-native/icons/clipboard';
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import LinkIcon from 'lucide-react-native/icons/link';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import Video from 'lucide-react-native/icons/video';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export type MediaButtonKey =
  'url' | 'photo' | 'document' | 'video' | 'poll' | 'market' | 'clipboard';

/** In the order of the buttons. */
const BUTTONS: Record<MediaButtonKey, { icon: typeof ImageIcon; label: string }> = {
  url: { icon: LinkIcon, label: 'По URL' },
  photo: { icon: ImageIcon, label: 'Фото' },
  document: { icon: FileText, label: 'Док' },
  video: { icon: Video, label: 'Видео' },
  poll: { icon: ChartColumn, label: 'Опрос' },
  market: { icon: ShoppingBag, label: 'Товар' },
  clipboard: { icon: Clipboard, label: 'Буфер' },
};

const PER_ROW = 4;
const all = Object.keys(BUTTONS) as MediaButtonKey[];
const rows = [all.slice(0, PER_ROW), all.slice(PER_ROW)];

export type MediaActions = Record<MediaButtonKey, (() => void) | undefined>;

type Props = {
  /** A button without an action is hidden. */
  actions: MediaActions;
  /** Lets the screen hide buttons. */
  shows: (key: MediaButtonKey) => boolean;
  /** For buttons whose kind of attachment the post can't take any more. */
  isDisabled: (key: MediaButtonKey) => boolean;
};

export function MediaButtons({ actions, shows, isDisabled }: Props) {
  return rows.map((row) => {
    const keys = row.filter((key) => actions[key] && shows(key));
    if (keys.length === 0) return null;
    return (
      <View key={row[0]} style={styles.row}>
        {keys.map((key) => (
          <MediaButton
            key={key}
            {...BUTTONS[key]}
            disabled={isDisabled(key)}
            onPress={() => actions[key]?.()}
          />
        ))}
      </View>
    );
  });
}

type ButtonProps = {
  icon: typeof ImageIcon;
  label: string;
  disabled: boolean;
  onPress: () => void;
};

function MediaButton({ icon: Icon, label, disabled, onPress }: ButtonProps) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityLabel={label}
      style={[styles.button, { backgroundColor: colors.g2 }]}
    >
      <AppIcon icon={Icon} />
      <AppText variant="note" weight="semibold" numberOfLines={1}>
        {label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.sm },
  button: {
    flex: 1,
    minHeight: 56,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.xs,
    borderRadius: Radius.md,
  },
});
