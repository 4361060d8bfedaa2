/*
 * Draws two switches in one group, below any toggles passed as children, and reports each press as
 * a change of a single field. It holds no state, so a switch moves when the parent passes a new
 * value.
 */
import type { ReactNode } from 'react';
import type { Parser } from '@/records/parsers';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppToggle } from '@/ui/kit/AppToggle';

type Choice = Pick<Parser, 'default_include_source' | 'post_immediately'>;

type Props = {
  value: Choice;
  /**
   * Gets the switched field alone, such as { post_immediately: true }, so the receiver has to
   * merge it into its value, not replace the value with it.
   */
  onChange: (change: Partial<Choice>) => void;
  disabled?: boolean;
  /** More toggles, shown above. */
  children?: ReactNode;
};

/** What happens to the posts that the parser of a site or channel finds. */
export function SourceToggles({ value, onChange, disabled, children }: Props) {
  return (
    <AppGroup>
      {children}
      <AppToggle
        title="Источник по умолчанию"
        subtitle="Добавлять ссылку на источник"
        value={value.default_include_source}
        disabled={disabled}
        onValueChange={(isOn) => onChange({ default_include_source: isOn })}
      />
      <AppToggle
        title="Размещать сразу"
        subtitle="Публиковать в VK без ручной проверки"
        value={value.post_immediately}
        disabled={disabled}
        onValueChange={(isOn) => onChange({ post_immediately: isOn })}
      />
    </AppGroup>
  );
}
