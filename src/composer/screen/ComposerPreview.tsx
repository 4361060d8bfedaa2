import { useState } from 'react';
import { useStore } from 'zustand';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import { scheduledAt } from '@/post/options/postTimer';
import { PostPreviewModal } from '@/post/preview/PostPreviewModal';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import { AppButton } from '@/ui/kit/AppButton';
import type { Composer } from '../draft/createComposer';
import { useTarget } from './useTarget';

export function ComposerPreview({ composer }: { composer: Composer }) {
  const [isOpen, setIsOpen] = useState(false);
  const hasText = useDraftTextValue(composer.text, (text) => text.trim() !== '');
  if (!hasText) return null;
  return (
    <>
      <AppButton title="Предпросмотр новости" variant="secondary" onPress={() => setIsOpen(true)} />
      {isOpen && <Preview composer={composer} onClose={() => setIsOpen(false)} />}
    </>
  );
}

function Preview({ composer, onClose }: { composer: Composer; onClose: () => void }) {
  const text = useDraftTextValue(composer.text);
  const draft = useStore(composer.store, (state) => state.draft);
  const { target } = useTarget(composer);
  const { canUseVariables } = useGarageEnv();
  return (
    <PostPreviewModal
      visible
      onClose={onClose}
      text={text}
      attachments={draft.attachments}
      groupName={target?.display_name}
      scheduledAt={scheduledAt(draft)}
      hasVariables={canUseVariables}
    />
  );
}
