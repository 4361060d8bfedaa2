import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';

type Props = {
  isOn: boolean;
  onToggle: () => void;
  text: string;
  onChangeText: (text: string) => void;
  onBlur?: () => void;
  disabled?: boolean;
};

/** The source that VK shows under a post: an address or a text. */
export function CopyrightRow({ isOn, onToggle, text, onChangeText, onBlur, disabled }: Props) {
  return (
    <>
      <CheckRow
        label="Источник (copyright)"
        topic="post_copyright"
        checked={isOn}
        showSeparator={!isOn}
        disabled={disabled}
        onToggle={onToggle}
      />
      {isOn && (
        <AppInput
          value={text}
          onChangeText={onChangeText}
          onBlur={onBlur}
          editable={!disabled}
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
