import type { RecordForm } from '@/drafts/useRecordForm';
import { actionSummary } from '../guardTexts';
import type { EditedAction } from './RuleActionSheet';
import { isSamePattern } from './ruleLists';
import type { RulesForm } from './rulesForm';

/**
 * The rule whose action is edited. A stop word is identified by its text, because its index can change
 * meanwhile.
 */
export type EditTarget = 'links_action' | 'stop_words_action' | 'flood_action' | { word: string };

/** The props of each group on the rules page. */
export type GroupProps = {
  form: RulesForm;
  change: RecordForm<RulesForm>['change'];
  onEdit: (target: EditTarget) => void;
};

const titles = { links_action: 'Ссылки', stop_words_action: 'Стоп-слова', flood_action: 'Флуд' };

/** The action that the sheet edits; undefined when its stop word was removed meanwhile. */
export function editedAction(
  target: EditTarget,
  { form, change }: Omit<GroupProps, 'onEdit'>,
): EditedAction | undefined {
  if (typeof target === 'string') {
    return {
      title: titles[target],
      action: form[target],
      onChange: (action) => change({ [target]: action }),
      showWordVar: target === 'stop_words_action',
    };
  }
  const { stop_words, stop_words_action } = form;
  const rule = stop_words.find(({ pattern }) => isSamePattern(pattern, target.word));
  if (!rule) return undefined;
  const setAction = (action: typeof rule.action) =>
    change(({ stop_words }) => ({
      stop_words: stop_words.map((each) =>
        isSamePattern(each.pattern, rule.pattern) ? { ...each, action } : each,
      ),
    }));
  return {
    title: `Стоп-слово «${rule.pattern}»`,
    action: rule.action ?? stop_words_action,
    onChange: setAction,
    showWordVar: true,
    inherit: {
      enabled: rule.action === null,
      summary: actionSummary(stop_words_action),
      onToggle: (isOn) => setAction(isOn ? null : stop_words_action),
    },
  };
}
