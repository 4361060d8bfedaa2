import type { ReactElement, ReactNode } from 'react';
import type { RefreshControlProps } from 'react-native';
import { StickySaveBar } from '@/ui/form/StickySaveBar';
import { askToDiscard, toUnsavedQuestion } from '@/ui/form/useLeaveGuard';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { useBackPress } from '@/ui/layout/useBackPress';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { useSettingsForm } from './form/SettingsFormProvider';

type Props = {
  title: string;
  onBack: () => void;
  children: ReactNode;
  /**
   * Whether leaving asks about unsaved changes. Off for pages that save at once, and for those inside a
   * page that asks.
   */
  guard?: boolean;
  /** For pages with text fields. */
  keyboard?: boolean;
  topic?: HelpTopic;
  refreshControl?: ReactElement<RefreshControlProps>;
};

/** The frame of a settings page. All pages share one form, so "Сохранить" saves the edits of all of them. */
export function SettingsSubScreen({ guard = true, onBack, ...layout }: Props) {
  const form = useSettingsForm();

  function leave() {
    if (!guard || !form.isChanged || form.isSaving) return onBack();
    const discard = () => {
      form.resetToSaved();
      onBack();
    };
    askToDiscard(
      discard,
      toUnsavedQuestion(
        'Несохранённые правки настроек будут отменены — не только на этом экране. Уйти?',
      ),
    );
  }
  useBackPress(leave);

  return <SettingsScreenLayout {...layout} onBack={leave} footer={<StickySaveBar form={form} />} />;
}
