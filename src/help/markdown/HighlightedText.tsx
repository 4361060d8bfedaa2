import { type StyleProp, Text, type TextStyle } from 'react-native';
import { splitByTerm } from '@/help/markdown/splitByTerm';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  text: string;
  term: string | undefined;
  baseStyle?: StyleProp<TextStyle>;
  highlightBg: string;
};

export function HighlightedText({ text, term, baseStyle, highlightBg }: Props) {
  const { ink } = useAppTheme();
  return (
    <Text style={baseStyle}>
      {splitByTerm(text, term).map((part) =>
        part.isMatch ? (
          <Text key={part.at} style={{ color: ink.text, backgroundColor: highlightBg }}>
            {part.text}
          </Text>
        ) : (
          part.text
        ),
      )}
    </Text>
  );
}
