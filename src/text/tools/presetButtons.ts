/*
 * Holds the catalogue of tool buttons and the pure functions that apply a user's settings to it.
 * The action strings tie everything together: they select the script to run, the notice for an
 * unchanged text and the entries in the list of hidden buttons. The helpers return new values and
 * leave their arguments alone, so the caller has to store what they return.
 */
import { VK_DOMAIN } from '@/core/vkHosts';

type Preset<Kind extends string, Action extends string> = {
  action: Action;
  kind: Kind;
  label: string;
  description: string;
};

/**
 * `as const` keeps the literal strings, from which `ScriptAction` is derived. An action added here
 * also needs a notice in `NOTHING_TO_CHANGE`, or the code won't compile, and a button in
 * `PRESET_BUTTONS`, which only the test checks.
 */
export const SCRIPT_ACTIONS = [
  'typograf',
  'hide_ai',
  'clean',
  'paragraphs',
  'hook',
  'shout',
  'list_markers',
  'vk_mentions',
  'hashtags',
  'replace',
] as const;

export type ScriptAction = (typeof SCRIPT_ACTIONS)[number];
/**
 * A union of two pairings, so that checking `kind === 'script'` also narrows `action` to
 * `ScriptAction`.
 */
export type PresetButton = Preset<'script', ScriptAction> | Preset<'ai', 'proofread' | 'short'>;

/** The tool buttons under every post text, in the order in which they are shown. */
export const PRESET_BUTTONS: readonly PresetButton[] = [
  {
    action: 'typograf',
    kind: 'script',
    label: 'Типограф',
    description: 'Кавычки «ёлочки», тире, неразрывные пробелы. Без ИИ',
  },
  {
    action: 'hide_ai',
    kind: 'script',
    label: 'Скрыть ИИ',
    description: 'Длинные тире → дефис, «ёлочки» → "кавычки". Без ИИ',
  },
  {
    action: 'clean',
    kind: 'script',
    label: 'Чистка',
    description:
      'Лишние пробелы и пустые строки, невидимые символы, пробелы перед знаками препинания',
  },
  {
    action: 'paragraphs',
    kind: 'script',
    label: 'Абзацы',
    description: 'Сплошной текст делится на абзацы по 2–3 предложения',
  },
  {
    action: 'hook',
    kind: 'script',
    label: 'Крючок',
    description:
      'Первый абзац не длиннее 250 знаков и заканчивается на границе предложения — чтобы попасть в видимую часть до «Показать полностью»',
  },
  {
    action: 'shout',
    kind: 'script',
    label: 'Без крика',
    description:
      'Слова КАПСОМ — в обычный регистр, первая буква предложения заглавная; аббревиатуры (VK, МЧС, РФ) остаются',
  },
  {
    action: 'list_markers',
    kind: 'script',
    label: 'Маркеры',
    description: 'Строки, начинающиеся с «-», «*» или «—», становятся списком с «•»',
  },
  {
    action: 'vk_mentions',
    kind: 'script',
    label: 'Упоминания',
    description: `Ссылки ${VK_DOMAIN}/club… и ${VK_DOMAIN}/имя → [club123|Название]; название берётся из VK`,
  },
  {
    action: 'hashtags',
    kind: 'script',
    label: 'Хештеги',
    description:
      'Добавляет хештеги активного сообщества (задаются в его карточке), если их ещё нет',
  },
  {
    action: 'replace',
    kind: 'script',
    label: 'Замена',
    description: 'Ваши пары «что → на что», по порядку. Настраивается здесь же',
  },
  {
    action: 'proofread',
    kind: 'ai',
    label: 'Без ошибок',
    description: 'Исправляет орфографию и пунктуацию, стиль не трогает',
  },
  {
    action: 'short',
    kind: 'ai',
    label: 'Сократить',
    description: 'Сжимает текст до 2–3 предложений',
  },
];

/**
 * Shown by `pressScriptButton` when a tool returns exactly the text it was given.
 */
export const NOTHING_TO_CHANGE: Record<ScriptAction, string> = {
  typograf: 'Типографика уже в порядке',
  hide_ai: 'Длинных тире и «ёлочек» в тексте нет',
  clean: 'Лишних пробелов и невидимых символов нет',
  paragraphs: 'Абзацы делятся, когда в сплошном блоке от 5 предложений',
  hook: 'Первый абзац уже короче 250 знаков или в нём нет границы предложения',
  shout: 'Слов капсом не нашёл',
  list_markers: 'Строк с «-», «*» или «—» в начале нет',
  vk_mentions: `Ссылок на страницы ${VK_DOMAIN} в тексте нет или названия не нашлись`,
  hashtags: 'Все хештеги сообщества уже в тексте',
  replace: 'Ни одна пара замены не встретилась',
};

export type ButtonAppearance = { showLabel: boolean; showIcon: boolean };

export const DEFAULT_APPEARANCE: ButtonAppearance = { showLabel: true, showIcon: true };

/**
 * The cast widens the tuple, whose `includes` would otherwise accept only its own literals and not
 * any string.
 */
export const isScriptAction = (action: string): action is ScriptAction =>
  (SCRIPT_ACTIONS as readonly string[]).includes(action);

export const isPresetHidden = (hidden: readonly string[] | null | undefined, action: string) =>
  Boolean(hidden?.includes(action));

/**
 * Hides a shown button or shows a hidden one. Showing removes every copy of the action, so
 * `['hook', 'clean', 'hook']` without "hook" becomes `['clean']`.
 */
export function toggleHiddenPreset(
  hidden: readonly string[] | null | undefined,
  action: string,
): string[] {
  const others = (hidden ?? []).filter((other) => other !== action);
  // Has to look at `hidden`: the action is already gone from `others`, which would make each press
  // hide the button.
  return isPresetHidden(hidden, action) ? others : [...others, action];
}

/**
 * Settings name what is hidden, not what is shown, so a preset added later appears for everyone.
 * The order stays that of `PRESET_BUTTONS`.
 */
export const visiblePresets = (hidden?: readonly string[] | null): PresetButton[] =>
  PRESET_BUTTONS.filter(({ action }) => !isPresetHidden(hidden, action));

/**
 * A button without `enabled` counts as switched on; null or undefined gives an empty list.
 */
export const visibleCustomButtons = <Button extends { enabled?: boolean }>(
  buttons: readonly Button[] | null | undefined,
): Button[] => (buttons ?? []).filter(({ enabled }) => enabled !== false);

/** Switches the buttons' labels or icons; null when that would hide both. */
export function toggleAppearance(
  appearance: ButtonAppearance,
  key: keyof ButtonAppearance,
  value: boolean,
): ButtonAppearance | null {
  // A copy, because the argument may be the shared `DEFAULT_APPEARANCE`. With only the label
  // shown, switching it off leaves two false values, hence null.
  const changed = { ...appearance, [key]: value };
  return changed.showLabel || changed.showIcon ? changed : null;
}
