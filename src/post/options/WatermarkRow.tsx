import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';

type Props = {
  isOn: boolean;
  onToggle: () => void;
  text: string;
  onChangeText: (text: string) => void;
  onBlur?: () => void;
  /** What stands on the strip while no other text is typed. */
  usualText?: string | null;
};

/** The strip with the community's name on the post's photos. */
export function WatermarkRow({ isOn, onToggle, text, onChangeText, onBlur, usualText }: Props) {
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
          placeholder={usualText || 'Текст полосы'}
          accessibilityLabel="Текст водяного знака"
          maxLength={100}
          returnKeyType="done"
        />
      )}
    </>
  );
}
