import { useEffect, useRef, useState } from 'react';
import {
  DateTimePicker,
  type DateTimePickerEvent,
  type DateTimePickerProps,
} from '@/platform/dialogs/dateTimePicker';

/**
 * The date and time dialog of all forms: mount it to open it, unmount it in `onChange`. It never passes on a changed
 * value or handler, since Android would open the dialog again.
 */
export function StableDateTimePicker({ value, onChange, ...rest }: DateTimePickerProps) {
  const [firstValue] = useState(value);
  const latest = useRef(onChange);
  useEffect(() => {
    latest.current = onChange;
  });
  const [report] = useState(
    () => (event: DateTimePickerEvent, date?: Date) =>
      // When dismissed, Android returns the old date, which forms would take for a choice.
      latest.current?.(event, event.type === 'set' ? date : undefined),
  );
  return <DateTimePicker {...rest} value={firstValue} onChange={report} />;
}
