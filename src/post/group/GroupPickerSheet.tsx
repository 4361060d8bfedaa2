/*
 * Wraps the shared group list in a bottom sheet and connects it to the account's communities. A
 * choice goes to the parent's callback or, without one, to the active community, and then the
 * sheet closes.
 */
import { type Ref, useImperativeHandle, useRef } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { GroupList } from '@/ui/sheets/GroupList';

type Props = {
  ref?: Ref<BottomSheetHandle>;
  /** By default the active community. */
  selectedGroupId?: string | null;
  /** By default the choice switches the active community. */
  onSelectGroup?: (groupId: string) => void;
};

export function GroupPickerSheet({ ref, selectedGroupId, onSelectGroup }: Props) {
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const sheet = useRef<BottomSheetHandle>(null);
  useImperativeHandle(ref, () => ({
    present: () => sheet.current?.present(),
    dismiss: () => sheet.current?.dismiss(),
  }));

  // Only a missing selection falls back to the active community. Null is handed on, so a post
  // without a community doesn't appear to have the active one.
  return (
    <AppBottomSheet ref={sheet} snapPoints={['40%', '70%']}>
      <GroupList
        title="Группа"
        groups={groups.map(({ group_id: id, display_name: name }) => ({ id, name }))}
        selectedId={selectedGroupId === undefined ? activeGroupId : selectedGroupId}
        onSelect={(groupId) => {
          // An empty choice changes nothing, but the sheet still closes.
          if (groupId) (onSelectGroup ?? setActiveGroupId)(groupId);
          sheet.current?.dismiss();
        }}
      />
    </AppBottomSheet>
  );
}
