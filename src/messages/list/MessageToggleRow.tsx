import { ActivityIndicator } from 'react-native';
import { AppRow } from '@/ui/kit/AppRow';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  label: string;
  subtitle?: string;
  value: boolean;
  busy?: boolean;
  /** The switch stays in sight while it is busy. */
  retainSwitchWhileBusy?: boolean;
  onChange: (value: boolean) => void;
  error?: string;
  onRetry?: () => void;
};

export function MessageToggleRow({
  label,
  subtitle,
  value,
  busy = false,
  retainSwitchWhileBusy = false,
  onChange,
  error,
  onRetry = () => {},
}: Props) {
  const { ink } = useAppTheme();
  return (
    <>
      <AppRow
        title={label}
        titleLines={0}
        subtitle={subtitle}
        subtitleLines={0}
        right={
          busy && !retainSwitchWhileBusy ? (
            <ActivityIndicator color={ink.accent} accessibilityLabel="Загрузка" />
          ) : (
            <ToggleSwitch
              value={value}
              disabled={busy || error !== undefined}
              onValueChange={onChange}
              accessibilityLabel={label}
            />
          )
        }
      />
      {error && <RefreshProblem text={error} onRetry={onRetry} />}
    </>
  );
}
