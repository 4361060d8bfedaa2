import { isCancel } from 'axios';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useCreateParser } from '../data/createParser';
import { NewParserEditor } from './NewParserEditor';
import { bodyOf, isComplete } from './newParser';
import { type NewParserForm, useNewParser } from './useNewParser';

/** A new parser of a site, a channel, a search at VK or a wall there. */
export function ParserCreateScreen({ onBack }: { onBack: () => void }) {
  const form = useNewParser();
  return form ? <CreateForm form={form} onBack={onBack} /> : <ListSkeleton />;
}

function CreateForm({ form, onBack }: { form: NewParserForm; onBack: () => void }) {
  const { colors } = useAppTheme();
  const typed = useStore(form.store);
  const { data: settings } = useSettings({ snapshot: true });
  const groups = settings?.groups ?? [];
  const groupIds = groups.map(({ group_id }) => group_id);
  const onlyId = groupIds.length === 1 ? groupIds[0] : undefined;
  const fields = { ...typed, groupId: typed.groupId ?? onlyId ?? null };
  const { mutateAsync: create, isPending: isSaving } = useCreateParser();
  const [problem, setProblem] = useState<string>();

  const leave = useLeaveGuard((agreed) => {
    // Its reply decides whether there is anything left to lose.
    if (isSaving) return true;
    const giveUp = () => {
      form.discard();
      agreed();
    };
    return form.isChanged() && askToDiscard(giveUp);
  }, onBack);

  async function submit() {
    setProblem(undefined);
    try {
      const { more, flush } = form;
      await create({ body: bodyOf(fields), ...more, flush });
      void form.finish();
      toast.success('Парсер создан');
      onBack();
    } catch (error) {
      if (!isCancel(error)) setProblem(extractErrorMessage(error));
    }
  }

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
            disabled={!isComplete(fields, groupIds)}
            onPress={() => void submit()}
          />
        </View>
      }
    >
      <NewParserEditor fields={fields} groups={groups} disabled={isSaving} onChange={form.change} />
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  footer: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  problem: { padding: Spacing.md, borderWidth: 1, borderRadius: Radius.md },
});
