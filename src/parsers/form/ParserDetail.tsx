/*
 * Edits the settings of an existing parser. The record is turned into edits that a drafted form
 * holds, and the communities are resolved anew on each render against those in the settings.
 * Saving reloads the parsers, puts the local changes onto the stored record and sends only the
 * difference. The screen closes once no unsaved change is left.
 */
import { StyleSheet, View } from 'react-native';
import { isDeepEqual } from '@/core/isDeepEqual';
import { useSettings } from '@/core/settings/settings';
import { useRecordForm } from '@/drafts/useRecordForm';
import { isKnownParser, isVkParser, type Parser } from '@/records/parsers';
import { isChanged } from '@/ui/form/createRecordForm';
import { Labelled } from '@/ui/form/Labelled';
import { LongField } from '@/ui/form/LongField';
import { nameFields } from '@/ui/form/nameFields';
import { StickySaveBar } from '@/ui/form/StickySaveBar';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { Spacing } from '@/ui/tokens';
import { loadParsers } from '../data/parserRecords';
import { useUpdateParser } from '../data/parsers';
import { ParserGroups } from './ParserGroups';
import { ParserSchedulePicker } from './ParserSchedulePicker';
import {
  buildPatch,
  isValid,
  mergeParserEdits,
  type ParserEdits,
  resolveChosenGroups,
  toParserEdits,
} from './parserEdits';
import { SourceToggles } from './SourceToggles';

type Props = { parser: Parser; onBack: () => void };

/** The settings of one parser, which depend on its kind. */
export function ParserDetail({ parser, onBack }: Props) {
  const { data: settings } = useSettings({ snapshot: true });
  // Empty until the settings are loaded, in which case the communities are resolved and validated
  // against an empty list of ids.
  const groups = (settings?.groups ?? []).map(({ group_id, display_name }) => ({
    id: group_id,
    name: display_name,
  }));
  const groupIds = groups.map(({ id }) => id);
  // This mutation leaves telling of failures to its caller, so an error must pass out of the
  // form's `save` callback rather than be swallowed there.
  const { mutateAsync: update } = useUpdateParser();
  const form = useRecordForm<ParserEdits>(toParserEdits(parser), {
    merge: mergeParserEdits(parser),
    nameChanges: nameFields({
      name: 'название',
      keyword: 'ключевое слово',
      cron: 'расписание',
      default_groups: 'сообщество',
    }),
    // Only what was changed here: another device's changes stay.
    save: async (_value, onto) => {
      const { id } = parser;
      // Loaded afresh because `parser` may be older than what the service holds. If the list no
      // longer has the parser, the prop serves as the base and the update is still tried.
      const stored = toParserEdits((await loadParsers()).find((each) => each.id === id) ?? parser);
      // Say the screen opened with name A and schedule X, the name became B here, and another
      // device set schedule Y. `onto` puts B onto the stored record with Y, and compared with that
      // record only the name differs, so Y isn't overwritten.
      const patch = buildPatch(onto(stored), [stored]);
      // With an empty patch no update is sent and the stored values are the result. Otherwise the
      // result is the service's reply, not the values that were sent.
      return isDeepEqual(patch, {}) ? stored : toParserEdits(await update({ id, patch }));
    },
    savedText: 'Парсер сохранён',
    name: 'Парсер',
    draft: { kind: 'parser', id: parser.id },
  });
  const { value, isSaving, change } = form;
  // VK parsers and those of an unknown kind get no schedule, toggles or communities here, just the
  // name and either the keyword or the address.
  const isScheduled = !isVkParser(parser) && isKnownParser(parser);
  const chosen = resolveChosenGroups(parser, value.default_groups, groupIds);
  // What the screen shows, which can differ from the form's own value once the communities are
  // resolved. Both the validity check and `isEdited` use it, so the save bar agrees with what the
  // user sees.
  const edits = { ...value, default_groups: chosen };
  const isEdited = !isDeepEqual(buildPatch(edits, form.store.getState().bases), {});

  const leave = useLeaveForm(form, onBack, { isSaving, waitsForSave: true });

  async function save() {
    // `form.save` works on the form's value and knows nothing of `edits`. Without this step, a
    // community that was only resolved for display wouldn't be saved.
    change({ default_groups: chosen });
    await form.save();
    // Reads the store again, since `isEdited` in this closure dates from the render before the
    // save. While changes remain unsaved, the screen stays open.
    if (!isChanged(form.store.getState())) onBack();
  }

  // Most inputs here get no `disabled` prop, so the view around them blocks touches during a save.
  // The save bar sits in the footer, outside that view, and gets `form.saving` instead.
  return (
    <SettingsScreenLayout
      title={parser.name || 'Парсер'}
      onBack={leave}
      keyboard
      footer={
        <StickySaveBar
          stays
          form={{ isChanged: isEdited, saving: form.saving, save }}
          disabled={!isValid(parser, edits, groupIds)}
        />
      }
    >
      <View pointerEvents={isSaving ? 'none' : 'auto'}>
        <View style={styles.fields}>
          <LongField
            label="Название"
            value={value.name}
            onChangeText={(name) => change({ name })}
            max={255}
          />
          {parser.parser_type === 'vk_search' ? (
            <LongField
              label="Ключевое слово"
              placeholder="Ключевое слово"
              autoCapitalize="none"
              autoCorrect={false}
              value={value.keyword}
              onChangeText={(keyword) => change({ keyword })}
              max={255}
            />
          ) : (
            <Labelled label="URL источника" gap={Spacing.xs}>
              <AppText numberOfLines={2} selectable>
                {parser.source_url}
              </AppText>
            </Labelled>
          )}
        </View>
        {isScheduled && (
          <>
            <SectionLabel topic="parser_cron">Расписание</SectionLabel>
            <View style={styles.fields}>
              <ParserSchedulePicker value={value.cron} onChange={(cron) => change({ cron })} />
              {parser.is_snapshot && (
                <AppText variant="note" tone="sub">
                  Афиша: публикуется, только когда изменилась
                </AppText>
              )}
            </View>
            <SourceToggles value={value} onChange={change} />
            <ParserGroups
              parser={parser}
              groups={groups}
              chosen={chosen}
              onChange={(default_groups) => change({ default_groups })}
            />
          </>
        )}
      </View>
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
});
