/*
 * Asks for a new name for one variable and sends it together with the old one. The parent owns
 * `variable`, and the sheet keeps only the typed text, which it fills anew whenever another
 * variable comes in.
 */
import { useState } from 'react';
import type { Variable } from '@/records/variables';
import { FormSheet } from '@/ui/form/FormSheet';
import { LabelledField } from '@/ui/form/LabelledField';
import { toToken } from '@/variables/fillVariables';
import { useUpdateVariable } from '@/variables/variables';

/**
 * `variable` is null while nothing is being renamed; the parent is expected to set it back to null
 * in `onClose`.
 */
type Props = { variable: Variable | null; onClose: () => void };

export function RenameSheet({ variable, onClose }: Props) {
  const { mutateAsync: rename } = useUpdateVariable();
  const [shown, setShown] = useState(variable);
  const [typed, setTyped] = useState('');
  // Runs during render, so the field never shows the previous variable's name. The check against
  // `shown` also ends the loop: after `setShown` the next render finds both equal.
  if (variable !== shown) {
    setShown(variable);
    if (variable) setTyped(variable.name);
  }
  // The user sees the name in braces and may type them too, but they belong to the token.
  const name = typed.replace(/[{}]/g, '').trim();
  return (
    <FormSheet
      value={variable}
      onClose={onClose}
      title={(opened) => `Переименовать ${toToken(opened.name)}`}
      submit="Переименовать"
      disabled={!name || name === variable?.name}
      isChanged={typed !== variable?.name}
      onSubmit={({ id, name: before }) => rename({ id, name, before })}
    >
      {(opened, isBusy) => (
        <LabelledField
          label="Новое имя"
          max={100}
          value={typed}
          onChangeText={setTyped}
          editable={!isBusy}
          autoCapitalize="none"
          autoCorrect={false}
          hint={`Прежнее имя перестанет работать: в постах, которые ещё не вышли, в закрепе и на обложке «${toToken(opened.name)}» придётся заменить.`}
        />
      )}
    </FormSheet>
  );
}
