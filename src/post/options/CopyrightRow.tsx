import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';

type Props = {
  isOn: boolean;
  /** Its field can stand there before anything is given. */
  isOpen?: boolean;
  onToggle: () => void;
  text: string;
  onChangeText: (text: string) => void;
  onBlur?: () => void;
};

/** The source that VK shows under a post: an address or a text. */
export function CopyrightRow({ isOn, isOpen = isOn, onToggle, text, onChangeText, onBlur }: Props) {
  return (
    <>
      <CheckRow
        label="Источник (copyright)"
        topic="post_copyright"
        checked={isOn}
        showSeparator={!isOpen}
        onToggle={onToggle}
      />
      {isOpen && (
        <AppInput
          value={text}
          onChangeText={onChangeText}
          onBlur={onBlur}
          placeholder="https://example.com или текст"
          accessibilityLabel="Источник"
          // What the service stores.
          maxLength={500}
          returnKeyType="done"
        />
      )}
    </>
  );
}
