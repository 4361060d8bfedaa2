/*
 * Creates a parser from a form that is persisted on the device. Until the form is available a
 * skeleton stands in; then the typed values are read from its store, completed with a default
 * community and handed to the editor, whose edits return through `form.change`. Submitting turns
 * the completed fields into a request body, and success finishes the form and goes back. A failure
 * keeps the screen open with the problem above the button.
 */
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { type CreateAttempts, newRecordFormOptions } from '@/drafts/newRecordFormOptions';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import type { ParserCreate } from '@/records/parsers';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { useProblem } from '@/ui/form/useProblem';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { parserCreateConfig, useCreateParser } from '../data/createParser';
import { NewParserEditor } from './NewParserEditor';
import { EMPTY_PARSER, isComplete, type NewParserFields, toParserBody } from './newParser';

/** Creates a parser for a site, a Telegram channel, a VK search or a VK wall. */
export function ParserCreateScreen({ onBack }: { onBack: () => void }) {
  // The form can be undefined at first, and hooks can't be called conditionally. Hence the split:
  // `CreateForm` mounts only with a form, so it can subscribe to `form.store` unconditionally.
  const form = useNewParser();
  return form ? <CreateForm form={form} onBack={onBack} /> : <ListSkeleton />;
}

function CreateForm({ form, onBack }: { form: NewParserForm; onBack: () => void }) {
  const { colors } = useAppTheme();
  const typed = useStore(form.store);
  const { data: settings } = useSettings({ snapshot: true });
  // Empty while the settings aren't loaded, so there is no default community then and `isComplete`
  // gets an empty list of ids.
  const groups = settings?.groups ?? [];
  const groupIds = groups.map(({ group_id }) => group_id);
  // A community is preselected only when there is no choice to make: ids `['a']` give `'a'`, while
  // `[]` and `['a', 'b']` give undefined.
  const onlyId = groupIds.length === 1 ? groupIds[0] : undefined;
  // The default is laid over the typed values and not written to the store, so it follows the
  // settings until the user chooses. Use `fields` below, not `typed`: with one community and
  // nothing chosen, `typed.groupId` is empty, and the button check and the request body would miss
  // it.
  const fields = { ...typed, groupId: typed.groupId ?? onlyId ?? null };
  const { mutateAsync: create, isPending: isSaving } = useCreateParser();
  const { openOverlay } = useNavigationActions();
  const { problem, setProblem, tellProblem } = useProblem('Парсер не создан');

  // Only the reply tells whether anything would be lost.
  const leave = useLeaveForm(form, onBack, { isSaving, waitsForSave: true });

  async function submit() {
    // Clears the problem of the previous attempt, which would otherwise stay on screen while the
    // new one is running.
    setProblem(null);
    try {
      const { extra, flush } = form;
      // Rejects on failure, so the form is finished, the toast shown and the screen left only
      // after the parser has been created. Finishing earlier would give up the typed values before
      // the outcome is known.
      await create({ body: toParserBody(fields), ...extra, flush });
      void form.finish();
      toast.success('Парсер создан');
      onBack();
    } catch (error) {
      tellProblem(error);
    }
  }

  // The link to the store depends on the wording of the problem: it shows only if the text
  // contains «Магазин», with that capital letter. Rewording such a message can remove the link.
  return (
    <SettingsScreenLayout
      title="Новый парсер"
      onBack={leave}
      keyboard
      footer={
        <BottomActionBar>
          <View style={styles.footer}>
            {problem && (
              <View style={[styles.problem, { borderColor: colors.err }]}>
                <AppText tone="err" accessibilityRole="alert">
                  {problem}
                </AppText>
                {problem.includes('Магазин') && (
                  <AppLink
                    title="Магазин парсеров"
                    accessibilityLabel="Открыть Магазин парсеров"
                    onPress={() => {
                      // What is typed stays on the device for the next time.
                      onBack();
                      // Opened after `onBack`, so this screen is asked to close first. The link
                      // calls `onBack` directly and not `leave`, so the leave handling of the form
                      // doesn't run.
                      openOverlay('parser_store');
                    }}
                  />
                )}
              </View>
            )}
            <AppButton
              title="Создать парсер"
              loading={isSaving}
              disabled={!isComplete(fields, groupIds)}
              onPress={() => void submit()}
            />
          </View>
        </BottomActionBar>
      }
    >
      <NewParserEditor fields={fields} groups={groups} disabled={isSaving} onChange={form.change} />
    </SettingsScreenLayout>
  );
}

type NewParserForm = PersistedForm<NewParserFields, CreateAttempts<ParserCreate>>;

/**
 * Built once for the module, so each render passes the same object. The fields may be partial, so
 * `EMPTY_PARSER` fills the gaps; it has to be spread first, or its blanks would overwrite what was
 * typed.
 */
const options = newRecordFormOptions(parserCreateConfig, (fields: Partial<NewParserFields>) =>
  toParserBody({ ...EMPTY_PARSER, ...fields }),
);

/** The form of a new parser, persisted with its attempts to create one. */
const useNewParser = (): NewParserForm | undefined =>
  usePersistedForm('parser', 'new', () => EMPTY_PARSER, options);

const styles = StyleSheet.create({
  footer: { flex: 1, gap: Spacing.sm },
  problem: { gap: Spacing.sm, padding: Spacing.md, borderWidth: 1, borderRadius: Radius.md },
});
