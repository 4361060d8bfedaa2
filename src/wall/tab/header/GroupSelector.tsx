import { useRef } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { GroupPickerSheet } from '@/post/group/GroupPickerSheet';
import { GroupChip } from '@/ui/kit/GroupChip';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';

/** Shows and switches the active community; hidden if there is only one. */
export function GroupSelector() {
  const { groups, activeGroup } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  if (groups.length <= 1) return null;
  const name = activeGroup?.display_name ?? 'Группа';
  return (
    <>
      <GroupChip
        name={name}
        label={`Сменить сообщество: ${name}`}
        onPress={() => sheet.current?.present()}
      />
      <GroupPickerSheet ref={sheet} />
    </>
  );
}
