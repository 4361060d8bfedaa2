import { useStore } from 'zustand';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';
import { sanitizeText } from '@/ui/text/sanitizeText';
import type { PostEditor } from './usePostEditor';

/** The strip with the community's name on the post's photos. */
export function WatermarkOption({ editor: { session, draft, item, env } }: { editor: PostEditor }) {
  const text = useStore(draft.store, (fields) => fields.watermarkText);
  const isOn = item.watermark_enabled ?? env.watermark.enabled;
  return (
    <>
      <CheckRow
        label="Водяной знак"
        topic="post_watermark"
        checked={isOn}
        showSeparator={!isOn}
        onToggle={() => void session.change({ watermark_enabled: !isOn })}
      />
      {isOn && (
        <AppInput
          value={text}
          onChangeText={(typed) => draft.change({ watermarkText: sanitizeText(typed) })}
          onBlur={session.saveFields}
          placeholder={env.watermark.text || env.groupName || 'Текст полосы'}
          accessibilityLabel="Текст водяного знака"
          maxLength={100}
          returnKeyType="done"
        />
      )}
    </>
  );
}
