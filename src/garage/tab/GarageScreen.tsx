import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { useAccountSession } from '@/core/session/useAccountSession';
import { toast } from '@/core/toast';
import { copyOwnText } from '@/drafts/copyOwnText';
import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { type GarageScopeGroup, garageScopeGroups } from '@/garage/data/scope/garageScopeGroups';
import {
  type GarageScopeSelection,
  useGarageScopeSelection,
} from '@/garage/data/scope/useGarageScopeSelection';
import { type TeamAccess, useTeamAccess } from '@/garage/data/scope/useTeamAccess';
import { revokeSharedGarageScope } from '@/garage/data/team/revokeSharedGarageScope';
import { SharedGarageLeaseProvider } from '@/garage/data/team/SharedGarageLeaseContext';
import {
  captureSharedGarageLease,
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { findTeamsWithDrafts } from '@/garage/data/team/sharedGarageDraftStorage';
import { leaseKey, type SharedGarageLease } from '@/garage/data/team/sharedGarageLease';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ActiveGroupPage } from '@/ui/layout/ActiveGroupPage';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { Spacing } from '@/ui/tokens';
import { GarageScreenContent } from './GarageScreenContent';
import { GarageSkeleton } from './GarageSkeleton';
import { GarageTabProvider } from './garageTabState';

/** The tab "Гараж". Its state is reset when another account or garage is shown. */
export function GarageScreen({ resetKey = 0 }: { resetKey?: number }) {
  const [isInUse, setIsInUse] = useState(false);
  return (
    <ActiveGroupPage isInUse={isInUse}>
      <Garage resetKey={resetKey} isInUse={isInUse} onUse={setIsInUse} />
    </ActiveGroupPage>
  );
}

type Props = { resetKey: number; isInUse: boolean; onUse: (isInUse: boolean) => void };

function Garage({ resetKey, isInUse, onUse }: Props) {
  const isTabActive = useTabNavigation().activeTabKey === 'garage';
  const teamAccess = useTeamAccess(isTabActive);
  const selection = useGarageScopeSelection(teamAccess, isInUse);
  const { lease, ...notices } = useGarageSharedAccess(selection, teamAccess, isTabActive);
  const { accountId, scope, awaitsTeam } = selection;
  return (
    <GarageScopeProvider scope={scope}>
      <SharedGarageLeaseProvider lease={lease}>
        {awaitsTeam ? (
          <GarageSkeleton />
        ) : (
          <GarageTabProvider key={`${accountId}:${scopeKey(scope)}`}>
            <GarageScreenContent resetKey={resetKey} selection={selection} onUse={onUse} />
          </GarageTabProvider>
        )}
        <GarageAccessSheet {...notices} />
      </SharedGarageLeaseProvider>
    </GarageScopeProvider>
  );
}

/** The right to work in the team's garage on screen, and what the user is told when it ends. */
function useGarageSharedAccess(
  { scope, goneReason }: GarageScopeSelection,
  { metadata }: TeamAccess,
  isTabActive: boolean,
) {
  const client = useQueryClient();
  const account = useAccountSession();
  const key = scopeKey(scope);
  const isShared = scope.kind === 'shared';
  // A lease stands for the moment it was captured at: a later render must not take a newer one.
  const lease = useMemo(
    () => (isShared ? captureSharedGarageLease(key, account) : null),
    [isShared, key, account],
  );
  const groups = garageScopeGroups([], metadata?.communities);
  const notices = useSharedGarageNotices(lease, groups);

  useEffect(() => {
    if (lease && goneReason) revokeSharedGarageScope(lease, client, { reason: goneReason });
  }, [lease, goneReason, client]);

  // The access to other garages can have ended while the app was closed: what was written for them is still here.
  const open = metadata && groups.map(({ id }) => id).join(' ');
  useEffect(() => {
    if (open === undefined) return;
    findTeamsWithDrafts()
      .then((ids) => {
        for (const id of ids.filter((each) => !open.split(' ').includes(each))) {
          revokeSharedGarageScope(captureSharedGarageLease(id), client, { reason: 'focus' });
        }
      })
      .catch((error: Error) => console.warn('Garage: stored drafts not read:', error.message));
  }, [open, client]);

  useEffect(() => {
    if (!lease || !isTabActive) return;
    const queryKey = ['garage-profile', lease.scopeKey];
    void client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
  }, [lease, isTabActive, client]);

  return { lease, ...notices };
}

type GarageAccessSheetProps = {
  notice: GarageAccessNotice | null;
  onClose: () => void;
  onCopy: () => void;
};

const ENDED = 'Доступ к группе закрыт';
const copyTexts = {
  running: `${ENDED}. Ваш текст сохранён ниже`,
  done: `${ENDED}. Ваш текст скопирован — вставьте его, куда нужно`,
  failed: `${ENDED}. Не удалось скопировать ваш текст`,
};

/** Tells that a team's garage is closed for the user, and gives him back what he was writing there. */
function GarageAccessSheet({ notice, onClose, onCopy }: GarageAccessSheetProps) {
  const sheet = useRef<BottomSheetHandle>(null);
  const isOpen = notice !== null;
  useEffect(() => {
    if (isOpen) sheet.current?.present();
    else sheet.current?.dismiss();
  }, [isOpen]);

  // While the sheet closes it goes on showing what it said.
  const [shown, setShown] = useState(notice);
  if (notice && notice !== shown) setShown(notice);
  const copy = shown?.copy;
  return (
    <AppBottomSheet ref={sheet} snapPoints={['45%', '80%']} onDismiss={onClose}>
      <View style={styles.parts}>
        <AppText variant="heading" accessibilityRole="header" aria-live="polite">
          {copy ? copyTexts[copy] : ENDED}
        </AppText>
        {copy && copy !== 'done' && (
          <>
            <AppText selectable>{shown?.ownText}</AppText>
            <AppButton title="Скопировать" onPress={onCopy} />
          </>
        )}
        <AppButton title="Понятно" variant="secondary" onPress={onClose} />
      </View>
    </AppBottomSheet>
  );
}

/** Tells that the access to a team's garage has ended, and hands the user the text that he was writing there. */
type GarageAccessNotice = {
  id: number;
  ownText: string;
  copy?: 'running' | 'done' | 'failed';
};

/**
 * The notice about the garage on screen; other answers of the team's service are told as toasts. `groups` names the
 * garages that the user has left while something was under way there.
 */
function useSharedGarageNotices(
  lease: SharedGarageLease | null,
  groups: readonly GarageScopeGroup[],
) {
  const [notice, setNotice] = useState<GarageAccessNotice | null>(null);

  async function copy({ id, ownText }: GarageAccessNotice) {
    const result = await copyOwnText(ownText).then(
      () => 'done' as const,
      () => 'failed' as const,
    );
    // The sheet may be closed by now, or show a newer notice.
    setNotice((shown) => (shown?.id === id ? { ...shown, copy: result } : shown));
  }

  const handle = useEffectEvent((event: SharedGarageEvent) => {
    const { type, id, ownText, detail } = event;
    if (!lease || leaseKey(event.lease) !== leaseKey(lease)) {
      const left = groups.find((group) => group.id === event.lease.scopeKey);
      if (detail) toast.error(left ? `Гараж ${quoteName(left.name)}. ${detail}` : detail);
      return;
    }
    if (type === 'detail') toast.error(detail ?? 'Не удалось выполнить действие');
    if (type !== 'revoke' && type !== 'fallback') return;
    if (!ownText && (type === 'fallback' || event.reason === 'focus')) return;
    const next: GarageAccessNotice = { id, ownText, ...(ownText && { copy: 'running' }) };
    setNotice(next);
    if (ownText) void copy(next);
  });
  useEffect(() => subscribeSharedGarageEvents((event) => handle(event)), []);

  return {
    notice,
    onClose: () => setNotice(null),
    onCopy: () => notice && void copy(notice),
  };
}

const styles = StyleSheet.create({ parts: { gap: Spacing.lg } });
