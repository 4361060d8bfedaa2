import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { NOTHING_TO_CHANGE, type ScriptAction } from './presetButtons';
import { runScript, type ScriptContext } from './runScript';

type Editor = {
  /** Returns the current text, which may be newer than the last render. */
  readText: () => string;
  changeText: (text: string, before: string) => void;
  /** False once the editor has closed: then the result is dropped silently. */
  isOpen?: () => boolean;
};

/** Runs a tool on an editor's text and shows a toast. If the user has changed the text meanwhile, it stays. */
export async function pressScriptButton(
  action: ScriptAction,
  { readText, changeText, isOpen = () => true }: Editor,
  context: ScriptContext,
): Promise<void> {
  if (action === 'vk_mentions') toast.info('Ищу названия в VK…');
  const before = readText();
  try {
    const after = await runScript(action, before, context);
    if (!isOpen()) return;
    if (readText() !== before) toast.info('Текст изменился, нажмите ещё раз');
    else if (after === before) toast.info(NOTHING_TO_CHANGE[action]);
    else changeText(after, before);
  } catch (error) {
    if (!isOpen()) return;
    console.warn('[script]', action, error instanceof Error ? error.message : error);
    const hasNoReason = error instanceof Error && !error.message;
    toast.error(hasNoReason ? 'Скрипт не сработал' : extractErrorMessage(error));
  }
}
