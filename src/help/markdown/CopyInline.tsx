import Check from 'lucide-react-native/icons/check';
import Copy from 'lucide-react-native/icons/copy';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { useCopy } from '@/help/markdown/useCopy';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconStroke } from '@/ui/tokens';

const THIN_SPACE = '\u2009';

/** A piece of code inside a sentence: a tap copies it. */
export function CopyInline({ text, style }: { text: string; style: StyleProp<TextStyle> }) {
  const { ink } = useAppTheme();
  const { copied, copy } = useCopy(text);
  const Icon = copied ? Check : Copy;
  return (
    <Text onPress={copy} suppressHighlighting style={style}>
      {THIN_SPACE}
      {text}
      {THIN_SPACE}
      <View style={styles.icon}>
        <Icon size={12} strokeWidth={IconStroke} color={copied ? ink.ok : ink.sub} />
      </View>
      {THIN_SPACE}
    </Text>
  );
}

const styles = StyleSheet.create({
  icon: { width: 14, height: 12, paddingLeft: 2, transform: [{ translateY: 2 }] },
});
