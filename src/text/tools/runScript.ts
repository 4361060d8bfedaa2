import { appendHashtags } from './appendHashtags';
import { applyReplacements, type Replacement } from './applyReplacements';
import { applyTypograf } from './applyTypograf';
import { cleanText } from './cleanText';
import { hideAiMarkers } from './hideAiMarkers';
import { hideVariables, VARIABLE_OR_URL } from './hideVariables';
import { makeHook } from './makeHook';
import { makeParagraphs } from './makeParagraphs';
import { normalizeListMarkers } from './normalizeListMarkers';
import type { ScriptAction } from './presetButtons';
import { resolveVkMentions, type VkCall } from './resolveVkMentions';
import { ScriptError } from './ScriptError';
import { unshout } from './unshout';

/** What the tools need besides the text. */
export type ScriptContext = {
  /** The hashtags in the settings of the post's community; undefined for one that only a team has. */
  hashtags?: string | null;
  replacements?: Replacement[] | null;
  vkCall?: VkCall;
};

type Script = (text: string, context: ScriptContext) => string | Promise<string>;

const SCRIPTS: Record<ScriptAction, Script> = {
  typograf: applyTypograf,
  hide_ai: hideAiMarkers,
  clean: cleanText,
  paragraphs: makeParagraphs,
  hook: (text) => makeHook(text),
  shout: unshout,
  list_markers: normalizeListMarkers,
  hashtags(text, { hashtags }) {
    if (hashtags === undefined) {
      throw new ScriptError('Хештеги этого сообщества знает только его владелец: впишите их сами');
    }
    if (!hashtags?.trim()) {
      throw new ScriptError('У сообщества нет хештегов: задайте их в карточке группы в настройках');
    }
    return appendHashtags(text, hashtags);
  },
  replace(text, { replacements }) {
    if (!replacements?.length) {
      throw new ScriptError('Пары замены не заданы: настройте их в «Кнопках под текстовым вводом»');
    }
    return applyReplacements(text, replacements);
  },
  vk_mentions(text, { vkCall }) {
    if (!vkCall) throw new ScriptError('VK недоступен: упоминания не подставить');
    return resolveVkMentions(text, vkCall);
  },
};

/**
 * Runs a tool; returns the same text when there was nothing to change. Variables stay as they are, except that a
 * replacement may name a whole one.
 */
export async function runScript(
  action: ScriptAction,
  text: string,
  context: ScriptContext = {},
): Promise<string> {
  const { hide, restore } = hideVariables(
    action === 'hide_ai' ? { pattern: VARIABLE_OR_URL } : undefined,
  );
  const replacements = context.replacements?.map(({ find, replace }) => ({
    find: hide(find),
    replace: replace && hide(replace),
  }));
  return restore(await SCRIPTS[action](hide(text), { ...context, replacements }));
}
