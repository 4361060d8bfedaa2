import Braces from 'lucide-react-native/icons/braces';
import { useState } from 'react';
import { useVariableSections, VariableInsertSheet } from '@/variables/VariableInsertSheet';
import { ToolChip } from './ToolChip';

type Props = {
  /** Gets the variable's token, such as `{погода}`. */
  onInsert: (token: string) => void;
  /** Offers the figures of this community's audience too. */
  groupId?: string | null;
  showIcon?: boolean;
  showLabel?: boolean;
};

/** Opens the choice of variables for a text. Not shown to a user who has none. */
export function VariableInsertButton({
  onInsert,
  groupId,
  showIcon = true,
  showLabel = true,
}: Props) {
  const [isOpen, setIsOpen] = useState(false);
  if (useVariableSections(groupId).length === 0) return null;
  return (
    <>
      <ToolChip
        label="Переменные"
        variant="script"
        icon={showIcon ? Braces : undefined}
        showLabel={showLabel}
        onPress={() => setIsOpen(true)}
      />
      <VariableInsertSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        onInsert={onInsert}
        groupId={groupId}
      />
    </>
  );
}
