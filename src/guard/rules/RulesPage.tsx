/*
 * Keeps one community's rules as a form with a draft, and draws the groups that edit it. The
 * groups read the form's value and send partial changes; pressing an action row or a stop word
 * sets a target, from which each render derives what the sheet edits. On saving, text left in the
 * fields is first turned into entries, and then the changes are applied to the rules as the
 * service has them.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { useRecordForm } from '@/drafts/useRecordForm';
import type { GuardConfigRead } from '@/records/settings/guard';
import { explainFailedSave } from '@/ui/form/explainFailedSave';
import { FormPage } from '@/ui/form/FormPage';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { toUnsavedQuestion } from '@/ui/form/useLeaveGuard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { CardSubject } from '@/ui/kit/CardSubject';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { ActionRow } from './ActionRow';
import { type EditTarget, editedAction, type GroupProps } from './editedAction';
import { saveGuardConfig } from './guardConfig';
import { LinksGroup } from './LinksGroup';
import { RuleActionSheet } from './RuleActionSheet';
import { addPatterns, isSamePattern, STOP_WORDS_MAX } from './ruleLists';
import { mergeRules, type RulesForm, takeTyped, toRules, toRulesForm } from './rulesForm';
import { WordChipsEditor } from './WordChipsEditor';

const UNKNOWN_TEXT = 'Нет связи — неизвестно, сохранились ли правила. Сохраните ещё раз.';

type Props = { gid: string; read: GuardConfigRead; readAt: number };

/** The rules of one community, to be changed and saved. */
export function RulesPage({ gid, read: { config, community_token_present }, readAt }: Props) {
  const client = useQueryClient();
  // The form works on `RulesForm`, which also holds the typed text, while the service stores the
  // config. `toRulesForm` and `toRules` convert at each border between the two.
  const form = useRecordForm<RulesForm>(
    toRulesForm(config),
    {
      merge: mergeRules,
      // Typed text that isn't a valid entry stays in its field.
      withoutUnfinished: (value) => toRulesForm(toRules(value)),
      // Ignores the value passed in and replays the changes with `onto` on the stored rules, so
      // that what another device has saved meanwhile isn't overwritten by this page's older copy.
      // The saved rules come back as a form value.
      save: async (_value, onto) =>
        toRulesForm(
          await saveGuardConfig(client, gid, (stored) => toRules(onto(toRulesForm(stored)))),
        ),
      name: 'Правила модератора',
      draft: { kind: 'guard', id: gid },
      // Runs only after a failed save, when `form` is already assigned, and reads the store so as
      // to judge the state at that moment. The written return type lets TypeScript infer `form`
      // although its own initializer mentions it.
      errorText: (error): string => explainFailedSave(error, form.store.getState(), UNKNOWN_TEXT),
    },
    readAt,
  );
  useLeaveForm(form, undefined, {
    question: toUnsavedQuestion('Правила не сохранены. Уйти без сохранения?'),
  });
  // Only the target is kept, not its action, so that the sheet can't show an outdated copy.
  // Undefined means that the sheet is closed.
  const [target, setTarget] = useState<EditTarget>();
  const { value, change } = form;
  // `setTarget` can be passed on directly, because a target is a string or an object. React would
  // call a function as an updater instead of storing it.
  const group = { form: value, change, onEdit: setTarget };
  // Derived anew at each render, so a change made in the sheet is shown there through the form.
  const edited = target && editedAction(target, group);
  // Another device has removed the stop word. Its sheet must not reopen when the word is added again.
  if (target && !edited) setTarget(undefined);

  // Replaces the form's own `save` on the page, so that a word still being typed is saved too,
  // without a comma or leaving the field first.
  function save() {
    // Leaving a field changes the form, and the press that left it can arrive before the next render.
    const { change: taken, refusal } = takeTyped(form.store.getState().value);
    // Has to come before the next read of the store: the comparison and the save below must
    // include the entries just taken from the fields.
    change(taken);
    // Read again because the `value` of the render doesn't have these entries yet.
    const { value, bases } = form.store.getState();
    // Compared as rules and not as forms, so that refused text left in a field doesn't count as a
    // change. One differing base is enough.
    const isChanged = bases.some((base) => !isDeepEqual(toRules(base), toRules(value)));
    // When the refused text is all there is, an error is shown and nothing is sent. If something
    // else has changed too, it is saved, and the refusal is added to the success text. Without a
    // refusal the form is saved even if nothing has changed.
    if (refusal && !isChanged) toast.error(refusal);
    else
      void form.save({ isPartial: true, savedText: refusal && `Остальное сохранено. ${refusal}` });
  }

  // The spread form carries the `save` above instead of its own. The main toggle is disabled only
  // when the key is missing and the moderator is off: without a key it can't be switched on, but
  // one that is already on can still be switched off.
  return (
    <>
      <FormPage form={{ ...form, save }}>
        <SectionLabel>Модератор Razude</SectionLabel>
        <AppGroup>
          <CardSubject value="модератор">
            <AppToggle
              title="Включить"
              subtitle={
                community_token_present
                  ? 'Razude удаляет комментарии по правилам ниже, пишет их в журнал и присылает уведомление'
                  : 'Сначала добавьте ключ сообщества в карточке группы и сохраните настройки'
              }
              disabled={!community_token_present && !value.enabled}
              value={value.enabled}
              onValueChange={(enabled) => change({ enabled })}
            />
          </CardSubject>
          <AppToggle
            title="Режим наблюдения"
            subtitle="Ничего не удаляет и не отвечает — только пишет в журнал, что удалил бы. Включите на первые дни и проверьте правила по журналу"
            value={value.observe}
            onValueChange={(observe) => change({ observe })}
          />
        </AppGroup>
        <LinksGroup {...group} />
        <StopWordsGroup {...group} />
        <SectionLabel>Флуд</SectionLabel>
        <AppGroup>
          <AppToggle
            title="Удалять повторы"
            subtitle="Один и тот же текст от одного автора три раза за 10 минут — удаляются все копии. Короткие реплики («Спасибо!», «+») не считаются"
            value={value.flood}
            onValueChange={(flood) => change({ flood })}
          />
          <ActionRow
            rule="флуд"
            action={value.flood_action}
            disabled={!value.flood}
            onPress={() => setTarget('flood_action')}
          />
        </AppGroup>
        <AppText variant="note" tone="sub" style={styles.note}>
          Комментарии администраторов и редакторов не удаляются. Обсуждения тоже под присмотром,
          комментарии к фото — нет
        </AppText>
      </FormPage>
      <RuleActionSheet edited={edited} onClose={() => setTarget(undefined)} />
    </>
  );
}

const STOP_WORDS_HINT =
  'Слово совпадает целиком: «мат» не тронет «автомат». Звёздочка — любые буквы: «казин*» найдёт «казино» и «казинчик», «*ставк*» — «ставки» и «доставку». Можно фразы. Нажмите на слово — своё наказание';

/**
 * A stop word is known by its pattern, both in the chips and in the edit target. Words with an
 * action of their own are marked, and the editor confirms their removal first. The list may change
 * while that question is open, so `onRemove` filters the list that the form has when it runs.
 */
function StopWordsGroup({ form, change, onEdit }: GroupProps) {
  const { stop_words, stop_words_action, typedWords } = form;
  return (
    <>
      <SectionLabel>Стоп-слова</SectionLabel>
      <AppGroup>
        <View style={styles.block}>
          <WordChipsEditor
            label="Стоп-слова"
            placeholder="Добавить стоп-слово"
            hint={STOP_WORDS_HINT}
            max={STOP_WORDS_MAX}
            words={stop_words.map(({ pattern }) => pattern)}
            marked={stop_words.filter(({ action }) => action).map(({ pattern }) => pattern)}
            typed={typedWords}
            onType={(typedWords) => change({ typedWords })}
            onAdd={(text) => {
              // Separates the new rules, which go into the form, from the report on refused and
              // repeated text, which the editor needs.
              const { rules, ...told } = addPatterns(stop_words, text);
              change({ stop_words: rules });
              return told;
            }}
            onRemove={(word) =>
              change(({ stop_words }) => ({
                stop_words: stop_words.filter(({ pattern }) => !isSamePattern(pattern, word)),
              }))
            }
            onPressWord={(word) => onEdit({ word })}
          />
        </View>
        <ActionRow
          rule="стоп-слова"
          action={stop_words_action}
          onPress={() => onEdit('stop_words_action')}
        />
      </AppGroup>
    </>
  );
}

const styles = StyleSheet.create({
  note: { marginHorizontal: Spacing.lg, marginTop: Spacing.md },
  block: { padding: Spacing.lg },
});
