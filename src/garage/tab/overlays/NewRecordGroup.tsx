/*
 * Settles which community an unassigned new post belongs to while all communities are shown.
 * Setting `unassigned` in the tab state starts it: without teams the post goes straight to
 * `onAssign`, with teams the selector opens, and while `lacksTeams` is set a check runs first. It
 * ends when `unassigned` becomes null, through a choice, a cancel or the user moving on.
 */
import { useEffect, useEffectEvent } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { showAlert } from '@/platform/dialogs/alert';
import type { GarageActions } from '../actions/GarageActions';
import { isGarageCovered, useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageGroupSelector } from '../header/GarageGroupSelector';

type Props = { selection: GarageScopeSelection; actions: GarageActions };

/**
 * Limit for one check of the teams, 5 seconds. A retry from the alert gets the full time again.
 */
const MAX_CHECK_MS = 5000;

/** Asks for which community a new post is, if all are shown and some of them may be a team's. */
export function NewRecordGroup({ selection, actions }: Props) {
  const tab = useGarageTabStore();
  const unassigned = useGarageTab((state) => state.unassigned);
  const { activeGroup } = useActiveGroup();
  const { groups, lacksTeams, checkTeams, hadTeams } = selection;
  const hasTeams = groups.some(({ personal }) => !personal);

  const check = useEffectEvent(async () => {
    // Compared by identity with the request the check began with, so once that is dropped or
    // replaced, late replies and old alert buttons can't assign a newer post.
    const isWaiting = () => tab.getState().unassigned === unassigned;
    // Without a connection nobody who works alone must be asked about a team.
    if (!(await hadTeams())) {
      if (isWaiting()) actions.onAssign();
      return;
    }
    const repeat = async () => {
      toast.info('Секунду…');
      const isTooLate = new Promise<false>((end) => setTimeout(() => end(false), MAX_CHECK_MS));
      // A check that succeeds does nothing more here: the effect below runs again when
      // `lacksTeams` or `hasTeams` changes. A false result or the timeout leads to the alert.
      if ((await Promise.race([checkTeams(), isTooLate])) || !isWaiting()) return;
      const whose = activeGroup
        ? `личной — для ${quoteName(activeGroup.display_name)} её увидите только вы.`
        : 'личной и команда её не увидит.';
      showAlert(
        'Не удалось проверить доступ',
        `Не получилось проверить доступ к команде. Если создать запись сейчас, она будет ${whose}`,
        [
          { text: 'Повторить', onPress: () => isWaiting() && void repeat() },
          { text: 'Создать личную запись', onPress: () => isWaiting() && actions.onAssign() },
          { text: 'Отмена', style: 'cancel', onPress: drop },
        ],
        { cancelable: true, onDismiss: drop },
      );
    };
    await repeat();
  });
  const drop = () => tab.setState({ unassigned: null });

  // The user does something else: on another tab, on a page above the garage, or with another community.
  const { activeTabKey } = useTabNavigation();
  const isCovered = useGarageTab(isGarageCovered);
  // A selected community counts too, since the question only makes sense while all are shown.
  const hasMovedOn = activeTabKey !== 'garage' || isCovered || selection.selectedId !== null;
  useEffect(() => {
    if (unassigned && hasMovedOn) tab.setState({ unassigned: null });
  }, [unassigned, hasMovedOn, tab]);

  // An effect event, so that a new `actions` object doesn't run the effect again and assign twice.
  const assignToOwn = useEffectEvent(() => actions.onAssign());
  useEffect(() => {
    if (!unassigned) return;
    // Must come first: while `lacksTeams` is set, a list without teams is no proof that there are
    // none.
    if (lacksTeams) void check();
    else if (!hasTeams) assignToOwn();
  }, [unassigned, lacksTeams, hasTeams]);

  if (!hasTeams) return null;
  return (
    <GarageGroupSelector
      creation
      groups={groups}
      selectedId={null}
      visible={unassigned !== null}
      onSelect={(id) => actions.onAssign(id ?? undefined)}
      onClose={drop}
    />
  );
}
