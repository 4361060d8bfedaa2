import { isCancel } from 'axios';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { LongField } from '@/post/fields/LongField';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppButton } from '@/ui/kit/AppButton';
import { AppChip } from '@/ui/kit/AppChip';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { GroupList } from '@/ui/sheets/GroupList';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { toast } from '@/ui/toast';
import { Radius, Spacing } from '@/ui/tokens';
import { useCreateParser } from '../data/createParser';
import { parserUrlHint } from '../data/parserTexts';
import { bodyOf, isComplete, type NewParserFields, type NewParserKind } from './newParser';
import { ParserSchedulePicker } from './ParserSchedulePicker';
import { PasteField } from './PasteField';
import { type NewParserForm, useNewParser } from './useNewParser';

/** A new parser of a site, a channel, a search at VK or a wall there. */
export function ParserCreateScreen({ onBack }: { onBack: () => void }) {
  const form = useNewParser();
  return form ? <CreateForm form={form} onBack={onBack} /> : <ListSkeleton />;
}

const KINDS: { kind: NewParserKind; label: string }[] = [
  { kind: 'source', label: 'Парсер' },
  { kind: 'vk_search', label: 'VK Поиск' },
  { kind: 'vk_wall', label: 'VK Стена' },
];

function CreateForm({ form, onBack }: { form: NewParserForm; onBack: () => void }) {
  const { colors } = useAppTheme();
  const typed = useStore(form.store);
  const { data: settings } = useSettings({ snapshot: true });
  const groups = settings?.groups ?? [];
  const [only, ...others] = groups;
  const onlyId = only && others.length === 0 ? only.group_id : null;
  const fields = { ...typed, groupId: typed.groupId ?? onlyId };
  const { kind } = fields;
  const { mutateAsync: create, isPending: isSaving } = useCreateParser();
  const [problem, setProblem] = useState<string>();
  const set = (change: Partial<NewParserFields>) => form.store.setState(change);

  const leave = useLeaveGuard((agreed) => {
    // Its reply decides whether there is anything left to lose.
    if (isSaving) return true;
    const giveUp = () => {
      form.end();
      agreed();
    };
    return form.isChanged() && askToDiscard(giveUp);
  }, onBack);

  async function submit() {
    setProblem(undefined);
    try {
      const { attempts, secure } = form;
      await create({ body: bodyOf(fields), attempts, secure });
      toast.success('Парсер создан');
      form.end();
      onBack();
    } catch (error) {
      if (!isCancel(error)) setProblem(extractErrorMessage(error));
    }
  }

  const address = {
    value: fields.address,
    onChangeText: (text: string) => set({ address: text }),
    nothingText: 'Скопируйте ссылку',
    keyboardType: 'url',
    maxLength: 2048,
    editable: !isSaving,
  } as const;
  return (
    <SettingsScreenLayout
      title="Новый парсер"
      onBack={leave}
      keyboard
      footer={
        <View style={styles.footer}>
          {problem && (
            <View style={[styles.problem, { borderColor: colors.err }]}>
              <AppText tone="err" accessibilityRole="alert">
                {problem}
              </AppText>
            </View>
          )}
          <AppButton
            title="Создать парсер"
            loading={isSaving}
            disabled={
              !isComplete(
                fields,
                groups.map(({ group_id }) => group_id),
              )
            }
            onPress={() => void submit()}
          />
        </View>
      }
    >
      <View style={styles.fields}>
        <View style={styles.chips}>
          {KINDS.map((each) => (
            <AppChip
              key={each.kind}
              label={each.label}
              active={each.kind === kind}
              disabled={isSaving}
              onPress={() => set({ kind: each.kind })}
            />
          ))}
        </View>
        <LongField
          label={kind === 'vk_wall' ? 'Название' : 'Название *'}
          placeholder={kind === 'vk_wall' ? 'Заполнится автоматически' : 'Название парсера'}
          value={fields.name}
          onChangeText={(name) => set({ name })}
          max={255}
          editable={!isSaving}
        />
        {kind === 'source' && (
          <PasteField
            {...address}
            label="URL источника *"
            placeholder="https://vk.com/club..."
            hint={parserUrlHint(fields.address)}
          />
        )}
        {kind === 'vk_wall' && (
          <PasteField
            {...address}
            label="Ссылка VK *"
            placeholder="https://vk.com/id1"
            hint="Группа или страница пользователя"
          />
        )}
        {kind === 'vk_search' && (
          <PasteField
            label="Ключевое слово *"
            placeholder="Например: продам квартиру"
            nothingText="Скопируйте слово"
            value={fields.keyword}
            onChangeText={(keyword) => set({ keyword })}
            maxLength={255}
            editable={!isSaving}
          />
        )}
        {kind === 'source' && (
          <View style={styles.field}>
            <View style={styles.label}>
              <AppText variant="note" weight="medium" tone="sub">
                Расписание *
              </AppText>
              <HelpBeacon topic="parser_cron" />
            </View>
            <ParserSchedulePicker
              value={fields.cron}
              onChange={(cron) => set({ cron })}
              disabled={isSaving}
            />
          </View>
        )}
      </View>
      {kind === 'source' && (
        <>
          <AppGroup>
            <AppToggle
              title="Активен"
              value={fields.isActive}
              disabled={isSaving}
              onValueChange={(isActive) => set({ isActive })}
            />
            <AppToggle
              title="Источник по умолчанию"
              subtitle="Добавлять ссылку на источник"
              value={fields.includeSource}
              disabled={isSaving}
              onValueChange={(includeSource) => set({ includeSource })}
            />
            <AppToggle
              title="Размещать сразу"
              subtitle="Публиковать в VK без ручной проверки"
              value={fields.postImmediately}
              disabled={isSaving}
              onValueChange={(postImmediately) => set({ postImmediately })}
            />
          </AppGroup>
          <View pointerEvents={isSaving ? 'none' : 'auto'} style={styles.fields}>
            {groups.length === 0 ? (
              <AppText tone="sub">Нет групп. Добавьте в Настройках.</AppText>
            ) : (
              <GroupList
                title="Группа публикации — выберите одну"
                groups={groups.map(({ group_id, display_name }) => ({
                  id: group_id,
                  name: display_name,
                }))}
                selectedId={fields.groupId}
                onSelect={(groupId) => set({ groupId })}
              />
            )}
          </View>
        </>
      )}
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  field: { gap: Spacing.sm },
  label: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  footer: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  problem: { padding: Spacing.md, borderWidth: 1, borderRadius: Radius.md },
});
