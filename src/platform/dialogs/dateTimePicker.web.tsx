import { type FormEvent, useState } from 'react';
import { ModalWindow } from '@/platform/dialogs/ModalWindow';
import type { DateTimePickerEvent, DateTimePickerProps } from './dateTimePicker.tsx';

export type { DateTimePickerEvent, DateTimePickerProps };

const css = `
.razude-picker { position: absolute; inset: 0; display: grid; place-items: center; color-scheme: light dark; }
.razude-picker-backdrop { position: absolute; inset: 0; border: 0; background: rgba(0, 0, 0, 0.5); }
.razude-picker form { position: relative; border-radius: 20px; padding: 22px 22px 12px; box-sizing: border-box;
  width: min(300px, calc(100vw - 64px)); font: 15px/1.4 system-ui, sans-serif;
  color: light-dark(#1d1b20, #e6e0e9); background: light-dark(#fff, #2b2930); }
.razude-picker label { display: block; font-size: 18px; font-weight: 600; }
.razude-picker input { display: block; width: 100%; box-sizing: border-box; margin: 14px 0; padding: 12px;
  font: inherit; font-size: 18px; font-weight: 400; border: 1px solid light-dark(#79747e, #938f99); border-radius: 10px;
  color: inherit; background: none; }
.razude-picker div { display: flex; justify-content: flex-end; gap: 4px; }
.razude-picker div button { border: 0; border-radius: 18px; padding: 10px 12px; background: none;
  font: inherit; font-weight: 600; color: light-dark(#0b57d0, #a8c7fa); cursor: pointer; }
`;

const two = (value: number) => String(value).padStart(2, '0');
const dayText = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
const timeText = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`;

/** As in Android's dialogs, choosing a date keeps the time of `value`, and choosing a time keeps its date. */
function withChoice(value: Date, text: string, mode: 'date' | 'time'): Date {
  const date = new Date(value);
  const [first = 0, second = 0, third = 0] = text.split(/[-:]/).map(Number);
  if (mode === 'date') date.setFullYear(first, second - 1, third);
  else date.setHours(first, second, 0, 0);
  return date;
}

export function DateTimePicker({
  value,
  mode = 'date',
  minimumDate,
  maximumDate,
  onChange,
}: DateTimePickerProps) {
  const toText = mode === 'date' ? dayText : timeText;
  const [text, setText] = useState(() => toText(value));

  const report = (type: DateTimePickerEvent['type'], date: Date) =>
    onChange?.(
      {
        type,
        nativeEvent: { timestamp: date.getTime(), utcOffset: -date.getTimezoneOffset() },
      },
      date,
    );
  const dismiss = () => report('dismissed', value);
  const submit = (event: FormEvent) => {
    event.preventDefault();
    report('set', withChoice(value, text, mode));
  };

  return (
    <ModalWindow transparent onRequestClose={dismiss}>
      <style>{css}</style>
      <div className="razude-picker">
        <button
          type="button"
          className="razude-picker-backdrop"
          aria-label="Закрыть"
          tabIndex={-1}
          onClick={dismiss}
        />
        <form onSubmit={submit}>
          <label>
            {mode === 'date' ? 'Дата' : 'Время'}
            <input
              type={mode}
              required
              value={text}
              min={mode === 'date' && minimumDate ? dayText(minimumDate) : undefined}
              max={mode === 'date' && maximumDate ? dayText(maximumDate) : undefined}
              onChange={(event) => setText(event.target.value)}
            />
          </label>
          <div>
            <button type="button" onClick={dismiss}>
              Отмена
            </button>
            <button type="submit">ОК</button>
          </div>
        </form>
      </div>
    </ModalWindow>
  );
}
