import { useEffect, useRef, useState } from 'react';
import {
  DateTimePicker,
  type DateTimePickerEvent,
  type DateTimePickerProps,
} from '@/platform/dialogs/dateTimePicker';

/**
 * The date and time dialog of every form: mount it to open it, unmount it in `onChange`.
 * The device would open its dialog again whenever the value or the handler changed, so both are held still.
 */
export function StableDateTimePicker({ value, onChange, ...rest }: DateTimePickerProps) {
  const [firstValue] = useState(value);
  const latest = useRef(onChange);
  useEffect(() => {
    latest.current = onChange;
  });
  const [report] = useState(
    () => (event: DateTimePickerEvent, date?: Date) =>
      // Android hands back the old date with a dismissal, which forms would take for a choice.
      latest.current?.(event, event.type === 'set' ? date : undefined),
  );
  return <DateTimePicker {...rest} value={firstValue} onChange={report} />;
}
