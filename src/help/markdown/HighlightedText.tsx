import { type StyleProp, Text, type TextStyle } from 'react-native';
import { splitByTerm } from '@/help/markdown/splitByTerm';

type Props = {
  text: string;
  term: string | undefined;
  baseStyle?: StyleProp<TextStyle>;
  highlightBg: string;
};

export function HighlightedText({ text, term, baseStyle, highlightBg }: Props) {
  return (
    <Text style={baseStyle}>
      {splitByTerm(text, term).map((part) =>
        part.isMatch ? (
          <Text key={part.at} style={{ backgroundColor: highlightBg }}>
            {part.text}
          </Text>
        ) : (
          part.text
        ),
      )}
    </Text>
  );
}
