import { Linking, Pressable, StyleSheet, Text } from 'react-native';
import { defaultServiceAddress, trimSlashes } from '@/core/service/serviceAddress';
import { showAlert } from '@/platform/alert';
import { buildSettings } from '@/platform/buildSettings';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

/** A piece of the sentence; one with a path opens that page of the service's web site. */
type Piece = { text: string; path?: string };

type Props = { sentence: Piece[]; checked: boolean; onToggle: () => void };

export function ConsentRow({ sentence, checked, onToggle }: Props) {
  const { colors } = useAppTheme();
  return (
    // The mark is what a screen reader presses; the row around it is a larger target for the finger.
    <Pressable accessible={false} tabIndex={-1} onPress={onToggle} style={styles.row}>
      <CheckMark
        checked={checked}
        onToggle={onToggle}
        accessibilityLabel={sentence.map(({ text }) => text).join(' ')}
      />
      <Text style={[styles.sentence, { color: colors.sub }]}>
        {sentence.map(({ text, path }, index) => [
          index > 0 && ' ',
          path ? (
            <Text
              key={text}
              accessibilityRole="link"
              onPress={() => openSitePage(path)}
              style={{ color: colors.accent }}
            >
              {text}
            </Text>
          ) : (
            text
          ),
        ])}
      </Text>
    </Pressable>
  );
}

async function openSitePage(path: string) {
  const site = trimSlashes(buildSettings.siteAddress) || defaultServiceAddress;
  try {
    await Linking.openURL(site + path);
  } catch {
    showAlert('Не удалось открыть страницу', `Откройте её в браузере: ${site}${path}`);
  }
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 44,
    paddingHorizontal: Spacing.xs,
  },
  sentence: { flex: 1, fontSize: FontSize.body, lineHeight: 20 },
});
