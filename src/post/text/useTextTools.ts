import { useState } from 'react';
import { AI_TEXT_MAX, type AIAction } from '@/records/ai';
import type { ScriptAction } from '@/text/presetButtons';
import { isScriptAction } from '@/text/presetButtons';
import { pressScriptButton } from '@/text/pressScriptButton';
import { useScriptContextRef } from '@/text/useScriptContextRef';
import { pluralize } from '@/ui/text/pluralize';
import { toast } from '@/ui/toast';
import { useMounted } from '@/ui/useMounted';
import type { DraftText } from './createDraftText';
import { useAI } from './useAI';

export type ToolAction = ScriptAction | AIAction;

/** The text that "Вернуть" brings back, and the one that the last button left. */
type WayBack = { to: string; from: string };

/** What the buttons under a post text do, and the way back to the text before the first of them. */
export function useTextTools(text: DraftText, groupId: string | null) {
  const context = useScriptContextRef(groupId);
  const isOpen = useMounted();
  const [way, setWay] = useState<WayBack | null>(null);
  const [aiError, setAiError] = useState<string | null>(null);

  function replace(after: string, before: string) {
    setWay((kept) => ({ to: kept?.to ?? before, from: after }));
    text.edit(after);
  }

  const ai = useAI({
    onSuccess(result, task) {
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

  function revert() {
    if (!way) return;
    const left = text.read();
    // What was typed after the tool is one more press away.
    setWay(left === way.from ? null : { to: left, from: way.to });
    setAiError(null);
    text.edit(way.to);
  }

  function clear() {
    setWay({ to: text.read(), from: '' });
    setAiError(null);
    text.edit('');
  }

  return {
    press,
    revert,
    clear,
    canRevert: way !== null,
    isAiRunning: ai.isPending,
    aiError,
  };
}
