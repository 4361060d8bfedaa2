import { StyleSheet, View } from 'react-native';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useAppTheme } from '@/ui/ThemeProvider';
import CreativityScreen from './CreativityScreen';

type Props = { draft: CreativityDraft | null; onClose: () => void };

/** The composer over another screen, such as the one on which a post was found. */
export function ComposerOverlay({ draft, onClose }: Props) {
  const { colors } = useAppTheme();
  if (!draft) return null;
  return (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg }]}>
      <CreativityScreen key={draft.sourceUrl} initialDraft={draft} onBack={onClose} />
    </View>
  );
}
