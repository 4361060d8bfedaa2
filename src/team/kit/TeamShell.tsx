import type { ReactNode } from 'react';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { useBackPress } from '@/ui/layout/useBackPress';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';

type Props = {
  title: string;
  onBack: () => void;
  children: ReactNode;
  topic?: HelpTopic;
};

/** The frame of every team page. */
export function TeamShell({ onBack, ...page }: Props) {
  useBackPress(onBack);
  return <SettingsScreenLayout keyboard onBack={onBack} {...page} />;
}
