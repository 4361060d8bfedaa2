import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import LinkIcon from 'lucide-react-native/icons/link';
import ListChecks from 'lucide-react-native/icons/list-checks';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import Video from 'lucide-react-native/icons/video';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';

import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  isFull: boolean;
  showUrlForm: () => void;
  pickPhoto: () => void;
  pickDocument: () => void;
  pickVideo: () => void;
  onAddPoll?: () => void;
  onAddMarket?: () => void;
};

export function MediaButtons({ isFull, onAddPoll, onAddMarket, ...actions }: Props) {
  return (
    <>
      <View style={styles.row}>
        <MediaButton
          icon={LinkIcon}
          label="По URL"
          disabled={isFull}
          onPress={actions.showUrlForm}
        />
        <MediaButton icon={ImageIcon} label="Фото" disabled={isFull} onPress={actions.pickPhoto} />
        <MediaButton icon={FileText} label="Док" disabled={isFull} onPress={actions.pickDocument} />
        <MediaButton icon={Video} label="Видео" disabled={isFull} onPress={actions.pickVideo} />
      </View>
      {(onAddPoll || onAddMarket) && (
        <View style={styles.row}>
          {onAddPoll && <MediaButton icon={ListChecks} label="Опрос" onPress={onAddPoll} />}
          {onAddMarket && <MediaButton icon={ShoppingBag} label="Товар" onPress={onAddMarket} />}
        </View>
      )}
    </>
  );
}

type ButtonProps = {
  icon: typeof ImageIcon;
  label: string;
  disabled?: boolean;
  onPress: () => void;
};

function MediaButton({ icon: Icon, label, disabled = false, onPress }: ButtonProps) {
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
