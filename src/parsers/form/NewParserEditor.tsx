import { StyleSheet, View } from 'react-native';
import { LongField } from '@/post/fields/LongField';
import type { GroupEntry } from '@/records/settings/settings';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { GroupList } from '@/ui/sheets/GroupList';
import { Spacing } from '@/ui/tokens';
import { parserUrlHint } from '../data/parserTexts';
import type { NewParserFields, NewParserKind } from './newParser';
import { ParserSchedulePicker } from './ParserSchedulePicker';
import { PasteField } from './PasteField';
import { SourceToggles } from './SourceToggles';

const KINDS: { kind: NewParserKind; label: string }[] = [
  { kind: 'source', label: 'Парсер' },
  { kind: 'vk_search', label: 'VK Поиск' },
  { kind: 'vk_wall', label: 'VK Стена' },
];

type Props = {
  fields: NewParserFields;
  groups: readonly GroupEntry[];
  disabled: boolean;
  onChange: (change: Partial<NewParserFields>) => void;
};

/** What a new parser is made of; its kind decides what is asked. */
export function NewParserEditor({ fields, groups, disabled, onChange }: Props) {
  const { kind } = fields;
  const address = {
    value: fields.address,
    onChangeText: (text: string) => onChange({ address: text }),
    nothingText: 'Скопируйте ссылку',
    keyboardType: 'url',
    maxLength: 2048,
    editable: !disabled,
  } as const;
  return (
    <>
      <View style={styles.fields}>
        <View style={styles.chips}>
          {KINDS.map((each) => (
            <AppChip
              key={each.kind}
              label={each.label}
              active={each.kind === kind}
              disabled={disabled}
              onPress={() => onChange({ kind: each.kind })}
            />
          ))}
        </View>
        <LongField
          label={kind === 'vk_wall' ? 'Название' : 'Название *'}
          placeholder={kind === 'vk_wall' ? 'Заполнится автоматически' : 'Название парсера'}
          value={fields.name}
          onChangeText={(name) => onChange({ name })}
          max={255}
          editable={!disabled}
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
            onChangeText={(keyword) => onChange({ keyword })}
            maxLength={255}
            editable={!disabled}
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
              onChange={(cron) => onChange({ cron })}
              disabled={disabled}
            />
          </View>
        )}
      </View>
      {kind === 'source' && (
        <>
          <SourceToggles value={fields} onChange={onChange} disabled={disabled}>
            <AppToggle
              title="Активен"
              value={fields.is_active}
              disabled={disabled}
              onValueChange={(is_active) => onChange({ is_active })}
            />
          </SourceToggles>
          <View pointerEvents={disabled ? 'none' : 'auto'} style={styles.fields}>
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
                onSelect={(groupId) => onChange({ groupId })}
              />
            )}
          </View>
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  field: { gap: Spacing.sm },
  label: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
