import { useState } from 'react';
import type { AICustomButton } from '@/records/settings/settings';
import { TemplateSheet } from '../templates/TemplateSheet';
import { AIToolbar } from './AIToolbar';
import type { DraftText } from './createDraftText';
import { TextCard } from './TextCard';
import { useDraftTextValue } from './useDraftTextValue';
import { type TextMedia, useTextTools } from './useTextTools';

type Props = {
  text: DraftText;
  /** The community that the post is for; its hashtags are the ones to add. */
  groupId: string | null;
  placeholder?: string;
  /** A longer text is marked, never cut. */
  maxLength?: number;
  /** Off for a post that can only be read: no tools then. */
  editable?: boolean;
  /** Whether this garage offers AI at all. */
  aiAvailable?: boolean;
  /** In place of those in the user's settings. */
  customButtons?: AICustomButton[];
  /** The post's, which a template with attachments replaces. */
  media?: TextMedia;
  onCreateTemplate?: () => void;
};

/** Where a post's text is written, with its tools. Give it a `key` that changes with the post. */
export function DraftEditor({
  text,
  groupId,
  placeholder,
  maxLength,
  editable = true,
  aiAvailable,
  customButtons,
  media,
  onCreateTemplate,
}: Props) {
  const [isChoosing, setIsChoosing] = useState(false);
  const tools = useTextTools(text, groupId, media, editable);
  const hasText = useDraftTextValue(text, (latest) => latest !== '');
  const isBlank = useDraftTextValue(text, (latest) => !latest.trim());
  return (
    <>
      <TextCard
        text={text}
        placeholder={placeholder}
        maxLength={maxLength}
        editable={editable && !tools.isAiRunning}
      >
        {editable && (
          <AIToolbar
            onAction={tools.press}
            onRevert={tools.revert}
            onClear={tools.clear}
            onTemplates={() => setIsChoosing(true)}
            loading={tools.isAiRunning}
            canUse={!isBlank && !tools.isAiRunning}
            hasOriginal={tools.canRevert}
            hasText={hasText}
            error={tools.aiError}
            customButtons={customButtons}
            showSpinner
            aiAvailable={aiAvailable}
          />
        )}
      </TextCard>
      <TemplateSheet
        isOpen={isChoosing}
        onClose={() => setIsChoosing(false)}
        onPick={tools.putTemplate}
        onCreate={onCreateTemplate}
      />
    </>
  );
}
