import { useEffect, useRef, useState } from 'react';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import type { PostAttachment } from '@/records/posts/postFields';
import { AI_TEXT_MAX, type AIAction } from '@/records/settings/ai';
import type { ScriptAction } from '@/text/tools/presetButtons';
import { isScriptAction } from '@/text/tools/presetButtons';
import { pressScriptButton } from '@/text/tools/pressScriptButton';
import { useScriptContextRef } from '@/text/tools/useScriptContextRef';
import { pluralize } from '@/ui/format/formatNumber';
import type { DraftText } from './createDraftText';
import { useAI } from './useAI';

export type ToolAction = ScriptAction | AIAction;

/** What a template can replace; the attachments only where it did. */
export type PostContent = { text: string; attachments?: PostAttachment[] };

/** The attachments that stand beside a text. */
export type TextMedia = {
  attachments: PostAttachment[];
  onChange: (attachments: PostAttachment[]) => void;
};

/** What "Вернуть" brings back, and what the last button left. */
type WayBack = { to: PostContent; from: PostContent };

/** What the buttons under a post text do, and the way back to the text before the first of them. */
export function useTextTools(
  text: DraftText,
  groupId: string | null,
  media?: TextMedia,
  isEditable = true,
) {
  const context = useScriptContextRef(groupId);
  /** Not once the editor has closed or its post is out: what a tool brings then is dropped. */
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = isEditable;
    return () => {
      isOpen.current = false;
    };
  }, [isEditable]);
  /** The nearest first: tools share one, and whatever takes the text away adds its own. */
  const [ways, setWays] = useState<readonly WayBack[]>([]);
  const [aiError, setAiError] = useState<string | null>(null);

  function replace(after: string, before: string) {
    setWays(([kept, ...others]) => [
      { to: kept?.to ?? { text: before }, from: { ...kept?.from, text: after } },
      ...others,
    ]);
    text.edit(after);
  }

  const ai = useAI({
    onSuccess(result, task) {
      if (!isOpen.current) return;
      if (text.read() !== task.text) toast.info('Текст изменился, нажмите ещё раз');
      else if (result === task.text) toast.info('Менять нечего');
      else replace(result, task.text);
    },
    onError: setAiError,
  });

  function press(action: ToolAction, customPrompt?: string) {
    const before = text.read();
    if (ai.isPending || (action !== 'custom' && !before.trim())) return;
    setAiError(null);
    if (isScriptAction(action)) {
      const editor = { readText: text.read, changeText: replace, isOpen: () => isOpen.current };
      pressScriptButton(action, editor, context.current);
    } else if (before.length > AI_TEXT_MAX) {
      const tooMany = before.length - AI_TEXT_MAX;
      const signs = pluralize(tooMany, 'знак', 'знака', 'знаков');
      setAiError(`ИИ берёт не больше ${AI_TEXT_MAX} знаков: уберите ${signs}`);
    } else {
      ai.mutate({ text: before, action, customPrompt });
    }
  }

  function put({ text: next, attachments }: PostContent) {
    setAiError(null);
    text.edit(next);
    if (attachments) media?.onChange(attachments);
  }

  /** As much of what stands there now as `next` takes the place of. */
  const placeOf = (next: PostContent): PostContent => ({
    text: text.read(),
    ...(next.attachments && { attachments: media?.attachments }),
  });

  function revert() {
    const [way, ...others] = ways;
    if (!way) return;
    const left = placeOf(way.to);
    // What was typed after the tool is one more press away.
    setWays(isDeepEqual(left, way.from) ? others : [{ to: left, from: way.to }, ...others]);
    put(way.to);
  }

  function exchange(next: PostContent) {
    setWays([{ to: placeOf(next), from: next }, ...ways]);
    put(next);
  }

  return {
    press,
    revert,
    clear: () => exchange({ text: '' }),
    /** The text gives way to the template's, and so do the attachments when it has any. */
    putTemplate: ({ text: next, attachments }: Required<PostContent>) =>
      exchange(attachments.length > 0 && media ? { text: next, attachments } : { text: next }),
    canRevert: ways.length > 0,
    isAiRunning: ai.isPending,
    aiError,
  };
}
