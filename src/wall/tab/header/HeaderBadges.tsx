import Gift from 'lucide-react-native/icons/gift';
import Mail from 'lucide-react-native/icons/mail';
import { StyleSheet } from 'react-native';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { isSameCommunity } from '@/core/community/communityIds';
import { useVkSuggested, VK_SUGGESTED_KEY } from '@/garage/data/vkQueue/vkQueue';
import { useUnreadBadge } from '@/messages/data/useUnreadBadge';
import { fireShowSuggestions } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { Spacing } from '@/ui/tokens';

/** The numbers of suggested posts and unread conversations. */
export function HeaderBadges({ groupId }: { groupId: string }) {
  const { goToTab, openOverlay } = useNavigationActions();
  const { data: suggested = [] } = useVkSuggested();
  useRefetchOnReturn(VK_SUGGESTED_KEY, useIsInFront());
  const { data: unread = 0 } = useUnreadBadge(groupId);
  const suggestions = suggested.filter(({ group_id }) => isSameCommunity(group_id, groupId)).length;
  return (
    <>
      {suggestions > 0 && (
        <AppPress
          onPress={() => {
            fireShowSuggestions();
            goToTab('garage');
          }}
          accessibilityLabel={`Предложенные посты: ${suggestions}`}
          style={styles.badge}
        >
          <AppIcon icon={Gift} tone="accent" />
          <AppText variant="chip" tone="accent">
            {suggestions}
          </AppText>
        </AppPress>
      )}
      {unread > 0 && (
        <AppPress
          onPress={() => openOverlay('messages', { group_id: groupId })}
          accessibilityLabel={`Непрочитанные диалоги: ${unread}`}
          style={styles.badge}
        >
          <AppIcon icon={Mail} tone="accent" />
          <AppText variant="chip" tone="accent">
            {unread}
          </AppText>
        </AppPress>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.xs,
    minHeight: 40,
    paddingHorizontal: Spacing.xs,
  },
});
