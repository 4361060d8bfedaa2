import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';

type Props = {
  isOn: boolean;
  /** Whether the field is shown; by default only while the option is on. */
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
          // The service's limit.
          maxLength={500}
          returnKeyType="done"
        />
      )}
    </>
  );
}
