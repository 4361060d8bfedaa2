import Check from 'lucide-react-native/icons/check';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import type { Saving } from '@/ui/form/createRecordForm';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';

type Props = {
  form: { isChanged: boolean; saving: Saving; save: () => unknown };
  /** Stands there without changes too, switched off. */
  stays?: boolean;
  /** Something typed can't be saved as it is. */
  disabled?: boolean;
};

/** The one "Сохранить" of a form. */
export function SaveBar({ form, stays = false, disabled = false }: Props) {
  const { bottom } = useScreenInsets();
  // A switch that saves at once doesn't make the bar flash up.
  const isNeeded = form.saving === 'aloud' || (form.saving === 'no' && form.isChanged);
  if (!isNeeded && !stays) return null;
  return (
    <BottomActionBar bottomInset={bottom}>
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
