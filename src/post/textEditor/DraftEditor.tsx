import { type RefObject, useState } from 'react';
import type { StepBack } from '@/drafts/stepBack';
import type { AICustomButton } from '@/records/settings/settings';
import type { MediaEditorHandle } from '../media/MediaEditor';
import { TemplateSheet } from '../templates/TemplateSheet';
import { AIToolbar } from './AIToolbar';
import type { DraftText } from './createDraftText';
import { TextCard } from './TextCard';
import { useDraftTextValue } from './useDraftTextValue';
import { type TextMedia, useTextTools, type WhileBusy } from './useTextTools';

type Props = {
  text: DraftText;
  /** The community that the post is for, whose hashtags are added. */
  groupId: string | null;
  placeholder?: string;
  /** A longer text turns the frame red, but is never cut. */
  maxLength?: number;
  /** False for a read-only post, which has no toolbar. */
  editable?: boolean;
  autoFocus?: boolean;
  /** False where this garage has no AI. */
  aiAvailable?: boolean;
  /** Replace those from the user's settings. */
  customButtons?: AICustomButton[];
  /** The post's attachments, which a template can replace. */
  media?: TextMedia;
  /** Holds back a save until a tool's answer is in the text. */
  mediaEditor?: RefObject<MediaEditorHandle | null>;
  stepBack?: StepBack;
  onCreateTemplate?: () => void;
  /** False where the service doesn't fill in the user's variables. */
  hasVariables?: boolean;
  /** Offers the figures of the community's audience among the variables. */
  hasAudience?: boolean;
};

/** The text field of a post with its toolbar. Another post needs another `key`. */
export function DraftEditor({
  text,
  groupId,
  placeholder,
  maxLength,
  editable = true,
  autoFocus,
  aiAvailable,
  customButtons,
  media,
  mediaEditor,
  stepBack,
  onCreateTemplate,
  hasVariables = true,
  hasAudience = false,
}: Props) {
  const [isChoosing, setIsChoosing] = useState(false);
  const whileBusy: WhileBusy = (work) => mediaEditor?.current?.whileBusy(work) ?? work();
  const tools = useTextTools(text, groupId, media, editable, stepBack, whileBusy);
  const hasText = useDraftTextValue(text, (latest) => latest !== '');
  const isBlank = useDraftTextValue(text, (latest) => !latest.trim());
  return (
    <>
      <TextCard
        text={text}
        placeholder={placeholder}
        maxLength={maxLength}
        editable={editable && !tools.isAiRunning}
        autoFocus={autoFocus}
      >
        {editable && (
          <AIToolbar
            onAction={tools.press}
            onRevert={tools.revert}
            onClear={tools.clear}
            onTemplates={() => setIsChoosing(true)}
            onInsertVariable={
              hasVariables ? (token) => text.edit((typed) => typed + token) : undefined
            }
            audienceOf={hasAudience ? groupId : undefined}
            loading={tools.isAiRunning}
            onStop={tools.stopAi}
            canUse={!isBlank && !tools.isAiRunning}
            hasOriginal={tools.canRevert}
            hasText={hasText}
            error={tools.aiError}
            customButtons={customButtons}
            aiAvailable={aiAvailable}
          />
        )}
      </TextCard>
      <TemplateSheet
        isOpen={isChoosing}
        onClose={() => setIsChoosing(false)}
        onPick={tools.applyTemplate}
        onCreate={onCreateTemplate}
        hasVariables={hasVariables}
      />
    </>
  );
}
