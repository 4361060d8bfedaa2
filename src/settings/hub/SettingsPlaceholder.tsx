import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { useSettingsForm } from '../form/SettingsFormProvider';

/** Shown until the settings are loaded for the first time: a skeleton, or why they can't be loaded. */
export function SettingsPlaceholder() {
  const { problem, reload } = useSettingsForm();
  if (problem === null) return <SettingsSkeleton />;
  return <ErrorBanner message={problem} onRetry={reload} />;
}
