import { type StyleProp, Text, type TextStyle } from 'react-native';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  text: string;
  term?: string;
  baseStyle?: StyleProp<TextStyle>;
  highlightBg: string;
};

export function HighlightedText({ text, term, baseStyle, highlightBg }: Props) {
  const { ink } = useAppTheme();
  return (
    <Text style={baseStyle}>
      {splitByOccurrences(text, term).map((part) =>
        part.found ? (
          <Text key={part.start} style={{ color: ink.text, backgroundColor: highlightBg }}>
            {part.text}
          </Text>
        ) : (
          part.text
        ),
      )}
    </Text>
  );
}
