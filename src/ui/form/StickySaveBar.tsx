import Check from 'lucide-react-native/icons/check';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import type { Saving } from '@/ui/form/createRecordForm';

type Props = {
  form: { isChanged: boolean; saving: Saving; save: () => unknown };
  /** Shows the button, disabled, also while nothing is changed. */
  stays?: boolean;
  /** Some input is invalid. */
  disabled?: boolean;
};

/** The "Сохранить" button at the bottom of a form. */
export function StickySaveBar({ form, stays = false, disabled = false }: Props) {
  // Hidden during a quiet save, so that a switch that saves at once doesn't make the bar flash.
  const isNeeded = form.saving === 'aloud' || (form.saving === 'no' && form.isChanged);
  if (!isNeeded && !stays) return null;
  return (
    <BottomActionBar>
      <BottomActionButton
        icon={Check}
        label="Сохранить"
        disabled={disabled || !isNeeded}
        loading={form.saving === 'aloud'}
        onPress={() => form.save()}
      />
    </BottomActionBar>
  );
}
