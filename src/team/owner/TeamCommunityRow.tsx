import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { use } from 'react';
import { View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import type { TeamCommunity } from '@/records/team';
import { TeamPrivacyContext } from '@/team/data/useTeamPrivacy';
import { canRestoreTeamConnection, teamConnectionLabel } from '@/team/kit/teamConnection';
import { AppRow } from '@/ui/kit/AppRow';
import { IconButton } from '@/ui/kit/IconButton';
import { ContextMenu } from '@/ui/sheets/ContextMenu';
import { useContextMenu } from '@/ui/sheets/useContextMenu';

type Props = {
  group: TeamCommunity;
  busy: boolean;
  onReconnect: () => void;
  onDisconnect: () => void;
};

export function TeamCommunityRow({ group, busy, onReconnect, onDisconnect }: Props) {
  const mayBeShown = use(TeamPrivacyContext);
  const { menuRef, openMenu, closeMenu, menuProps } = useContextMenu();
  // What lies above a hidden page would stay readable.
  if (menuProps.visible && !mayBeShown) closeMenu();
  const thenClose = (act: () => void) => () => {
    closeMenu();
    act();
  };
  return (
    <>
      <AppRow
        title={group.name}
        titleLines={0}
        subtitle={teamConnectionLabel(group)}
        subtitleLines={0}
        right={
          <View ref={menuRef} collapsable={false}>
            <IconButton
              icon={Ellipsis}
              tone="sub"
              label={`Действия с группой ${quoteName(group.name)}`}
              haptic="none"
              disabled={busy}
              onPress={() =>
                openMenu([
                  ...(canRestoreTeamConnection(group)
                    ? [{ label: 'Восстановить доступ ВК', onPress: thenClose(onReconnect) }]
                    : []),
                  {
                    label: 'Отключить от команды',
                    onPress: thenClose(onDisconnect),
                    destructive: true,
                  },
                ])
              }
            />
          </View>
        }
      />
      {mayBeShown && <ContextMenu {...menuProps} />}
    </>
  );
}
