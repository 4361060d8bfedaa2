import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppRow } from '@/ui/kit/AppRow';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';

type Props = {
  title: string;
  subtitle?: string;
  subtitleLines?: number;
  value: boolean;
  onValueChange: (next: boolean) => void;
  disabled?: boolean;
  topic?: HelpTopic;
  nested?: boolean;
};

/** A row with a switch. Only a press on the switch toggles it, so that scrolling changes no setting by mistake. */
export function AppToggle({ value, onValueChange, subtitleLines = 0, ...row }: Props) {
  return (
    <AppRow
      {...row}
      // The title is never cut, also with larger fonts.
      titleLines={0}
      subtitleLines={subtitleLines}
      right={
        <ToggleSwitch
          value={value}
          onValueChange={onValueChange}
          disabled={row.disabled}
          accessibilityLabel={row.title}
        />
      }
    />
  );
}
