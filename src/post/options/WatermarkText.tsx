import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import type { OptionProps } from './OptionProps';

/** The text of the strip on the post's photos; empty for that of the community. */
export function WatermarkText({ post, env, onType, onBlur }: OptionProps) {
  return (
    <AppInput
      value={post.watermark_text ?? ''}
      onChangeText={(typed) => onType({ watermark_text: sanitizeText(typed) })}
      onBlur={onBlur}
      placeholder={env.watermark.text || env.groupName || 'Текст полосы'}
      accessibilityLabel="Текст водяного знака"
      maxLength={100}
      returnKeyType="done"
    />
  );
}
