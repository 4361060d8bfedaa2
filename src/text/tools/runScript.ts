import { appendHashtags } from './appendHashtags';
import { applyReplacements, type Replacement } from './applyReplacements';
import { applyTypograf } from './applyTypograf';
import { cleanText } from './cleanText';
import { hideAiMarkers } from './hideAiMarkers';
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

const VARIABLE = /\{[^{}]+\}/g;
/** Dashes are common in the URLs of Wikipedia. */
const VARIABLE_OR_URL = /\{[^{}]+\}|https?:\/\/[^\s|]+[\p{L}\p{N}]/gu;

/** Restores the names of variables such as `{Ветер - пирс}`, which only work exactly as they are. */
const keepVariables =
  (script: (text: string) => string, pattern = VARIABLE): Script =>
  (text) => {
    const kept = text.match(pattern) ?? [];
    const result = script(text);
    let index = 0;
    return result.replace(pattern, (changed) => kept[index++] ?? changed);
  };

const SCRIPTS: Record<ScriptAction, Script> = {
  typograf: keepVariables(applyTypograf),
  hide_ai: keepVariables(hideAiMarkers, VARIABLE_OR_URL),
  clean: keepVariables(cleanText),
  paragraphs: keepVariables(makeParagraphs),
  hook: keepVariables((text) => makeHook(text)),
  shout: keepVariables(unshout),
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

/** Runs a tool; returns the same text when there was nothing to change. */
export async function runScript(
  action: ScriptAction,
  text: string,
  context: ScriptContext = {},
): Promise<string> {
  return SCRIPTS[action](text, context);
}
