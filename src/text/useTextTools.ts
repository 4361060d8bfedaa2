import { useLayoutEffect, useRef, useState } from 'react';
import { isScriptAction } from './presetButtons';
import { pressScriptButton } from './pressScriptButton';
import { useScriptContextRef } from './useScriptContextRef';

type TextToolsInput = {
  text: string;
  changeText: (text: string) => void;
  isAiRunning: boolean;
  requestAi: (request: { text: string; action: string; customPrompt?: string }) => void;
};

/** What the tool buttons under a post text do, and the way back to the text before the first of them. */
export function useTextTools({ text, changeText, isAiRunning, requestAi }: TextToolsInput) {
  const context = useScriptContextRef();
  const latestText = useRef(text);
  const [textBefore, setTextBefore] = useState<string | null>(null);

  useLayoutEffect(() => {
    latestText.current = text;
  });

  function replaceText(next: string) {
    // At once, so that a second tool that ends before the next drawing sees this one's result.
    latestText.current = next;
    changeText(next);
  }

  const keepForReturn = (before: string) => setTextBefore((kept) => kept ?? before);

  function press(action: string, customPrompt?: string) {
    if (isAiRunning || (action !== 'custom' && !latestText.current.trim())) return;
    if (isScriptAction(action)) {
      const readText = () => latestText.current;
      const change = (after: string, before: string) => {
        keepForReturn(before);
        replaceText(after);
      };
      pressScriptButton(action, { readText, changeText: change }, context.current);
    } else {
      keepForReturn(latestText.current);
      requestAi({ text: latestText.current, action, customPrompt });
    }
  }

  function revert() {
    if (textBefore === null) return;
    setTextBefore(null);
    replaceText(textBefore);
  }

  function clear() {
    setTextBefore(null);
    replaceText('');
  }

  return { press, revert, clear, canRevert: textBefore !== null && !isAiRunning };
}
