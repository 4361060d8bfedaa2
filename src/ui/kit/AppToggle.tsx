import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppRow } from '@/ui/kit/AppRow';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useAppTheme } from '@/ui/ThemeProvider';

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
export function AppToggle({ value, onValueChange, ...row }: Props) {
  const { colors, ink } = useAppTheme();
  return (
    <AppRow
      {...row}
      right={
        <ToggleSwitch
          value={value}
          onValueChange={onValueChange}
          disabled={row.disabled}
          accentColor={ink.accent}
          dimColor={colors.g3}
          accessibilityLabel={row.title}
        />
      }
    />
  );
}
