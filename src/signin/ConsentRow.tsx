import { StyleSheet, Text } from 'react-native';
import { openSitePage } from '@/core/api/openSitePage';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/** A piece of the sentence; one with a path opens that page of the service's web site. */
type Piece = { text: string; path?: string };

type Props = { sentence: Piece[]; checked: boolean; onToggle: () => void };

export function ConsentRow({ sentence, checked, onToggle }: Props) {
  const { ink } = useAppTheme();
  return (
    // Screen readers press the check mark; the row around it is a larger target for the finger.
    <AppPress accessible={false} tabIndex={-1} onPress={onToggle} style={styles.row}>
      <CheckMark
        checked={checked}
        onToggle={onToggle}
        accessibilityLabel={sentence.map(({ text }) => text).join(' ')}
      />
      <AppText tone="sub" style={styles.sentence}>
        {sentence.map(({ text, path }, index) => [
          index > 0 && ' ',
          path ? (
            <Text
              key={text}
              accessibilityRole="link"
              onPress={() => void openSitePage(path)}
              style={{ color: ink.accent }}
            >
              {text}
            </Text>
          ) : (
            text
          ),
        ])}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
    // Aligns the visible box with the fields, not its larger touch target.
    marginLeft: -Spacing.xs,
  },
  sentence: { flex: 1, lineHeight: 20 },
});
