import Cake from 'lucide-react-native/icons/cake';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WallPostOverlay } from '@/comments/thread/WallPostOverlay';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity, normalizeGroupId } from '@/core/community/communityIds';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { AppIcon } from '@/ui/kit/AppIcon';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useBackPress } from '@/ui/layout/useBackPress';
import { EmptyState } from '@/ui/list/EmptyState';
import { ConnectedCommunity } from '@/ui/settings/ConnectedCommunity';
import { GroupRecordLoader } from '@/ui/settings/GroupRecordLoader';
import { Spacing } from '@/ui/tokens';
import { BirthdayPage } from './BirthdayPage';
import { useBirthdayConfig } from './birthdayConfig';

type Props = { groupId: string | undefined; onBack: () => void };

/** The birthday greetings of one community, and the posts that went out. */
export function BirthdayScreen({ groupId = '', onBack }: Props) {
  const { groups } = useActiveGroup();
  // Its records are kept under the id that is stored, while a push has its number.
  const gid = normalizeGroupId(findCommunity(groups, groupId)?.group_id ?? groupId);
  const { overlayQuestions } = useTabNavigation();
  const showSettings = useShowSettings();
  const [openPostId, setOpenPostId] = useState<string>();

  return (
    <>
      <UnderLayer isCovered={openPostId !== undefined} style={styles.fill}>
        <ScreenHeader
          title="Поздравления"
          groupId={gid || undefined}
          onBack={() => overlayQuestions.ask(onBack)}
        >
          <View style={styles.icon}>
            <AppIcon icon={Cake} tone="sub" size="md" />
          </View>
        </ScreenHeader>
        {gid ? (
          <ConnectedCommunity gid={gid} page="Поздравления">
            <Greetings gid={gid} onOpenPost={setOpenPostId} />
          </ConnectedCommunity>
        ) : (
          <EmptyState
            title="Сообщество не выбрано"
            subtitle="Откройте «Поздравления» из карточки сообщества в Настройках"
            action={{
              title: 'Открыть сообщества',
              onPress: () => showSettings('settings', { focus: 'communities' }),
            }}
          />
        )}
      </UnderLayer>
      {openPostId && <OpenPost vkPostId={openPostId} onBack={() => setOpenPostId(undefined)} />}
    </>
  );
}

type GreetingsProps = { gid: string; onOpenPost: (vkPostId: string) => void };

const Greetings = ({ gid, onOpenPost }: GreetingsProps) => (
  <GroupRecordLoader gid={gid} query={useBirthdayConfig(gid)} what="Поздравления">
    {(read, readAt) => (
      <BirthdayPage gid={gid} read={read} readAt={readAt} onOpenPost={onOpenPost} />
    )}
  </GroupRecordLoader>
);

/** Within the page, whose unsaved changes would have to go for another overlay. */
function OpenPost(props: { vkPostId: string; onBack: () => void }) {
  useBackPress(props.onBack);
  return (
    <OpenedPage>
      <WallPostOverlay {...props} />
    </OpenedPage>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  icon: { padding: Spacing.sm },
});
