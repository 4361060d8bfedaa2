import Image from 'lucide-react-native/icons/image';
import Pin from 'lucide-react-native/icons/pin';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { HubRow } from '@/ui/settings/HubRow';

/** What else can be done with the active community. */
export function ToolsRow() {
  const { activeGroupId } = useActiveGroup();
  const { openOverlay } = useNavigationActions();
  if (!activeGroupId) return null;
  return (
    <>
      <SectionLabel>Инструменты</SectionLabel>
      <AppGroup>
        <HubRow icon={Image} title="Обложка" onPress={() => openOverlay('cover_editor')} />
        <HubRow icon={Pin} title="Закреп" onPress={() => openOverlay('pinned_post')} />
      </AppGroup>
    </>
  );
}
