import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { findCommunity, normalizeGroupId } from '@/core/community/communityIds';
import { guardSubtitle } from '@/guard/guardTexts';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useSettingsForm } from '../form/SettingsFormProvider';

/** What works in a community by itself, each with a page of its own. */
export function AssistantsSection({ groupId }: { groupId: string }) {
  const { settings } = useSettingsForm();
  const { openOverlay } = useNavigationActions();
  const saved = findCommunity(settings?.groups, groupId);
  const group_id = normalizeGroupId(groupId);
  return (
    <>
      <SectionLabel>Помощники</SectionLabel>
      <AppGroup>
        <AppRow
          title="Модератор"
          topic="comment_guard"
          subtitle={saved ? guardSubtitle(saved.comment_guard) : 'Сначала сохраните настройки'}
          disabled={!saved}
          right={saved && <AppIcon icon={ChevronRight} tone="dim" />}
          onPress={() => openOverlay('comment_guard', { group_id })}
        />
      </AppGroup>
    </>
  );
}
