import { useStore } from 'zustand';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';
import type { PostEditor } from './usePostEditor';

/** The source that VK shows under the post: an address or a text. */
export function CopyrightOption({ editor: { session, draft } }: { editor: PostEditor }) {
  const text = useStore(draft.store, (fields) => fields.copyright);
  const isGiven = text.trim() !== '';

  function clear() {
    if (!isGiven) return;
    draft.change({ copyright: '' });
    session.saveFields();
  }

  return (
    <>
      <CheckRow
        label="Источник (copyright)"
        topic="post_copyright"
        checked={isGiven}
        showSeparator={false}
        onToggle={clear}
      />
      <AppInput
        value={text}
        onChangeText={(copyright) => draft.change({ copyright })}
        onBlur={session.saveFields}
        placeholder="https://example.com или текст"
        accessibilityLabel="Источник"
        // What the service stores.
        maxLength={500}
        returnKeyType="done"
      />
    </>
  );
}
