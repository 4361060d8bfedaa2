import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';

type Props = {
  isOn: boolean;
  onToggle: () => void;
  text: string;
  onChangeText: (text: string) => void;
  onBlur?: () => void;
  /** The text on the watermark if the user types none. */
  defaultText?: string | null;
};

/** The watermark on the post's photos: a strip with a text. */
export function WatermarkRow({ isOn, onToggle, text, onChangeText, onBlur, defaultText }: Props) {
  return (
    <>
      <CheckRow
        label="Водяной знак"
        topic="post_watermark"
        checked={isOn}
        showSeparator={!isOn}
        onToggle={onToggle}
      />
      {isOn && (
        <AppInput
          value={text}
          onChangeText={(typed) => onChangeText(sanitizeText(typed))}
          onBlur={onBlur}
          placeholder={defaultText || 'Текст полосы'}
          accessibilityLabel="Текст водяного знака"
          maxLength={100}
          returnKeyType="done"
        />
      )}
    </>
  );
}
