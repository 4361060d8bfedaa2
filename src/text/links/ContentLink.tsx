import { useRef } from 'react';
import { Text, type TextProps } from 'react-native';
import { showLinkMenu } from './showLinkMenu';

type ContentLinkProps = TextProps & { url: string; onOpen: () => void };

/** A link inside a text: a tap opens it, a long press shows its URL. */
export function ContentLink({ url, onOpen, ...text }: ContentLinkProps) {
  const menuShown = useRef(false);
  return (
    <Text
      {...text}
      accessibilityRole="link"
      onPressIn={() => {
        menuShown.current = false;
      }}
      onLongPress={(event) => {
        event.stopPropagation();
        menuShown.current = true;
        showLinkMenu(url, () => {
          menuShown.current = false;
        });
      }}
      onPress={(event) => {
        event.stopPropagation();
        if (!menuShown.current) onOpen();
      }}
    />
  );
}
