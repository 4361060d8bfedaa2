import Check from 'lucide-react-native/icons/check';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useSettings } from '@/core/settings/settings';
import { useWriteAndClose } from '@/drafts/useWriteAndClose';
import { useParsersList } from '@/parsers/data/parsers';
import { useTemplatesList } from '@/post/templates/templates';
import type { Shortcut } from '@/records/shortcuts';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LabelledField } from '@/ui/form/LabelledField';
import { LongField } from '@/ui/form/LongField';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { toUnsavedQuestion } from '@/ui/form/useLeaveGuard';
import { cutText } from '@/ui/format/cutText';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useBackPress } from '@/ui/layout/useBackPress';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { Spacing } from '@/ui/tokens';
import { ChoiceList } from './ChoiceList';
import { ShortcutIcon } from './ShortcutIcon';
import {
  buildPatch,
  chooseGroup,
  LABEL_MAX,
  type ShortcutForm,
  toParams,
  useShortcutForm,
} from './shortcutForm';
import { MAX_SHORTCUTS, useCreateShortcut, useShortcutsList, useUpdateShortcut } from './shortcuts';
import { CATEGORIES, findType, type ShortcutType, TYPES } from './shortcutTypes';

type Props = {
  /** Left out, a new one is created. */
  shortcut?: Shortcut;
  onBack: () => void;
};

/** The form of one shortcut. It closes once the shortcut is saved. */
export function ShortcutEditScreen(props: Props) {
  const form = useShortcutForm(props.shortcut);
  return form ? <Form {...props} form={form} /> : null;
}

const QUESTION = toUnsavedQuestion('Ярлык не сохранён. Уйти без сохранения?');

function Form({ shortcut, onBack, form }: Props & { form: ShortcutForm }) {
  const fields = useStore(form.store);
  const { change } = form;
  const { isBusy, writeAndClose } = useWriteAndClose(form, onBack);
  const { shortcuts } = useShortcutsList();
  const { groups } = useActiveGroup();
  const parsers = useParsersList();
  const templates = useTemplatesList();
  const create = useCreateShortcut().mutateAsync;
  const update = useUpdateShortcut().mutateAsync;

  const type = findType(fields.type);
  const leave = useLeaveForm(form, onBack, { isSaving: isBusy, question: QUESTION });
  const canChooseType = !shortcut && fields.type !== '' && !isBusy;
  /** Goes back to the types. A name that the type has filled in is removed, a typed one stays. */
  const chooseTypeAnew = () =>
    change({ type: '', label: fields.label === type?.label ? '' : fields.label });
  // Registered after `useLeaveForm`, because the newest listener is asked first.
  useBackPress(canChooseType ? chooseTypeAnew : undefined);

  function save() {
    const written = form.store.getState();
    const choices = { parsers: parsers.data, templates: templates.data?.items, groups };
    if (shortcut) {
      const toPatch = (stored: Shortcut) => buildPatch(written, form.start, choices, stored);
      return writeAndClose(() => update({ shortcut, toPatch }));
    }
    const body = {
      shortcut_type: written.type,
      label: written.label.trim(),
      params: toParams(written, choices),
      sort_order: shortcuts.length,
    };
    return writeAndClose(() => create({ body, ...form.extra, flush: form.flush }));
  }

  const isOneTooMany = !shortcut && shortcuts.length >= MAX_SHORTCUTS;
  const isReady = fields.label.trim() !== '' && !(type?.requiresGroup && !fields.groupId);
  const isTypeChosen = shortcut !== undefined || fields.type !== '';
  return (
    <SettingsScreenLayout
      // Each of the two pages begins at its top.
      key={String(isTypeChosen)}
      title={shortcut ? 'Редактировать ярлык' : isTypeChosen ? 'Новый ярлык' : 'Тип ярлыка'}
      onBack={canChooseType ? chooseTypeAnew : leave}
      keyboard
      footer={
        isTypeChosen && (
          <BottomActionBar>
            <BottomActionButton
              icon={Check}
              label="Сохранить"
              disabled={!isReady || isOneTooMany}
              loading={isBusy}
              onPress={() => void save()}
            />
          </BottomActionBar>
        )
      }
    >
      {!isTypeChosen && (
        <ShortcutTypePicker
          onPick={({ key, label }) => change({ type: key, label: fields.label.trim() || label })}
        />
      )}
      {isTypeChosen && (
        <View style={styles.fields}>
          <LongField
            label="Название"
            placeholder="Название ярлыка"
            max={LABEL_MAX}
            autoCapitalize="none"
            autoCorrect={false}
            editable={!isBusy}
            value={fields.label}
            onChangeText={(label) => change({ label })}
          />
          {type?.asksFor === 'url' && (
            <LabelledField
              nested={false}
              label="URL"
              placeholder="https://..."
              keyboardType="url"
              max={Number.POSITIVE_INFINITY}
              paste
              editable={!isBusy}
              value={fields.url}
              onChangeText={(url) => change({ url })}
            />
          )}
        </View>
      )}
      {type?.asksFor === 'parser' && (
        <ChoiceList
          title="Парсер"
          empty="Нет парсеров"
          query={parsers}
          choices={parsers.data?.map(({ id, name }) => ({ id, title: name || id }))}
          chosen={fields.parserId}
          disabled={isBusy}
          onChoose={(parserId) => change({ parserId })}
        />
      )}
      {type?.asksFor === 'template' && (
        <ChoiceList
          title="Шаблон"
          empty="Нет шаблонов"
          query={templates}
          choices={templates.data?.items.map(({ id, title, text }) => ({
            id,
            title,
            subtitle: summarize(text),
          }))}
          chosen={fields.templateId}
          disabled={isBusy}
          onChoose={(templateId) => change({ templateId })}
        />
      )}
      {type?.asksFor === 'group' && (
        <ChoiceList
          title="Группа"
          empty="Нет добавленных групп"
          choices={groups.map(({ group_id, display_name }) => ({
            id: group_id,
            title: display_name || group_id,
            subtitle: group_id,
          }))}
          chosen={fields.groupId}
          disabled={isBusy}
          onChoose={(id) => {
            const group = groups.find(({ group_id }) => group_id === id);
            if (group) change(chooseGroup(form.store.getState(), group, groups));
          }}
        />
      )}
      {isOneTooMany && !isBusy && (
        <AppText tone="sub" style={styles.hint}>
          {`Можно добавить до ${MAX_SHORTCUTS} ярлыков.`}
        </AppText>
      )}
    </SettingsScreenLayout>
  );
}

/** What a new shortcut is to do. */
function ShortcutTypePicker({ onPick }: { onPick: (type: ShortcutType) => void }) {
  const { data: settings } = useSettings({ snapshot: true });
  const offered = TYPES.filter(({ requiresOrd }) => !requiresOrd || settings?.ord_enabled);
  return CATEGORIES.map(({ key, title }) => (
    <Fragment key={key}>
      <SectionLabel>{title}</SectionLabel>
      <AppGroup>
        {offered
          .filter(({ category }) => category === key)
          .map((type) => (
            <AppRow
              key={type.key}
              title={type.label}
              subtitle={type.description}
              left={<ShortcutIcon type={type.key} />}
              onPress={() => onPick(type)}
            />
          ))}
      </AppGroup>
    </Fragment>
  ));
}

function summarize(text: string): string {
  const line = text.replace(/\s+/g, ' ');
  return line.length > 50 ? `${cutText(line, 50)}...` : line;
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg },
  hint: { marginTop: Spacing.lg, marginHorizontal: Spacing.lg },
});
