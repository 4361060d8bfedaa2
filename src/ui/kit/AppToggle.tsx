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

/** A row with a switch. Only the switch toggles, so that a scrolling thumb changes no setting. */
export function AppToggle({ value, onValueChange, subtitleLines = 0, ...row }: Props) {
  return (
    <AppRow
      {...row}
      // What it switches is read to the end, with larger letters too.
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
