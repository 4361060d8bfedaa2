/*
 * Shows a menu built from STEP_TYPES and hands the kind of the pressed entry to the caller.
 */
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { type OfferedStepKind, STEP_TYPES } from '../botTables';
import { stepIcons } from './stepIcons';

type Props = { isOpen: boolean; onClose: () => void; onSelect: (kind: OfferedStepKind) => void };

export function BotStepTypePicker({ isOpen, onClose, onSelect }: Props) {
  // MenuSheet takes a value and not a flag, so a false isOpen has to become null.
  return (
    <MenuSheet
      value={isOpen || null}
      onClose={onClose}
      title={() => 'Какой шаг добавить?'}
      actions={() =>
        STEP_TYPES.map(({ kind, label, example }) => ({
          label,
          subtitle: example,
          icon: stepIcons[kind],
          onPress: () => onSelect(kind),
        }))
      }
    />
  );
}
