/*
 * Renders the inputs of a new parser and keeps no state of its own: values come in through
 * `fields`, and edits go out through `onChange` as partial changes. The chosen kind decides what
 * is shown below the name. A source has an address, a schedule, toggles and a community; a VK wall
 * has only an address, and a VK search only a keyword.
 */
import { StyleSheet, View } from 'react-native';
import type { GroupEntry } from '@/records/settings/settings';
import { LabelledField } from '@/ui/form/LabelledField';
import { LongField } from '@/ui/form/LongField';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';
import { parserUrlHint } from '../data/parserTexts';
import { NoGroups } from './NoGroups';
import type { NewParserFields, NewParserKind } from './newParser';
import { ParserSchedulePicker } from './ParserSchedulePicker';
import { PublicationGroup } from './PublicationGroup';
import { SourceToggles } from './SourceToggles';

/**
 * The chips appear in this order, and `value` is what the `kind` comparisons in the markup test. A
 * kind added here without a branch of its own there would show nothing but the chips and the name.
 */
const KINDS: { value: NewParserKind; label: string }[] = [
  { value: 'source', label: 'Парсер' },
  { value: 'vk_search', label: 'VK Поиск' },
  { value: 'vk_wall', label: 'VK Стена' },
];

type Props = {
  fields: NewParserFields;
  groups: readonly GroupEntry[];
  disabled: boolean;
  /**
   * Gets only the fields that were edited, so the owner must merge them into the rest. Switching
   * the kind sends just `{ kind }`: what was typed for another kind isn't cleared here.
   */
  onChange: (change: Partial<NewParserFields>) => void;
};

/** The fields of a new parser, which depend on its kind. */
export function NewParserEditor({ fields, groups, disabled, onChange }: Props) {
  const { kind } = fields;
  // Shared by the address and keyword inputs. The keyword spreads this rather than `address`, as
  // it has its own value, paste hint and limit (255 characters instead of 2048).
  const pasted = { nested: false, paste: true, editable: !disabled } as const;
  // Serves both the source and the wall input, of which at most one is rendered, since `kind` has
  // a single value. Both read and write `fields.address`, so an address typed under one kind is
  // still there after a switch to the other.
  const address = {
    ...pasted,
    value: fields.address,
    onChangeText: (text: string) => onChange({ address: text }),
    nothingText: 'Скопируйте ссылку',
    keyboardType: 'url',
    max: 2048,
  } as const;
  // The name loses its asterisk for a VK wall, where the placeholder says that it is filled in
  // automatically. `PublicationGroup` is given no `disabled` prop, so the view around it turns
  // touches off instead; without that, the community could still be changed during a save. With no
  // groups at all, `NoGroups` takes its place.
  return (
    <>
      <View style={styles.fields}>
        <ChipChoice
          options={KINDS}
          chosen={kind}
          onChoose={(next) => onChange({ kind: next })}
          disabled={disabled}
        />
        <LongField
          label={kind === 'vk_wall' ? 'Название' : 'Название *'}
          placeholder={kind === 'vk_wall' ? 'Заполнится автоматически' : 'Название парсера'}
          value={fields.name}
          onChangeText={(name) => onChange({ name })}
          max={255}
          editable={!disabled}
        />
        {kind === 'source' && (
          <LabelledField
            {...address}
            label="URL источника *"
            placeholder="https://vk.com/club..."
            hint={parserUrlHint(fields.address)}
          />
        )}
        {kind === 'vk_wall' && (
          <LabelledField
            {...address}
            label="Ссылка VK *"
            placeholder="https://vk.com/id1"
            hint="Группа или страница пользователя"
          />
        )}
        {kind === 'vk_search' && (
          <LabelledField
            {...pasted}
            label="Ключевое слово *"
            placeholder="Например: продам квартиру"
            nothingText="Скопируйте слово"
            value={fields.keyword}
            onChangeText={(keyword) => onChange({ keyword })}
            max={255}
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
          <View pointerEvents={disabled ? 'none' : 'auto'}>
            {groups.length === 0 ? (
              <View style={styles.fields}>
                <NoGroups />
              </View>
            ) : (
              <PublicationGroup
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

/**
 * `fields` is also used around `NoGroups`, so that its text lines up with the inputs above.
 */
const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  field: { gap: Spacing.sm },
  label: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
});
