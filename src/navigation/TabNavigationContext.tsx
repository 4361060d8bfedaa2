import {
  createContext,
  type PropsWithChildren,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { createEvent } from '@/core/events/createEvent';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { closeWindows } from '@/platform/dialogs/openWindows';
import type { CreativityDraft } from './CreativityDraft';
import { createLeaveQuestions, type LeaveQuestions } from './leaveQuestion';
import { onCloseOverlays, onOpenOverlay } from './navigationEvents';
import type { OverlayKey, OverlayPayloads } from './overlayKeys';
import type { TabKey } from './routes';

export type VkEntityParams = {
  /** Positive for a person, negative for a community. */
  owner_id: string;
  name?: string;
  avatar?: string;
};

type HelpParams = { page?: string; anchor?: string };

export type NavigationActions = {
  /** A `draft` is passed to the listeners of `useIncomingDraft`. */
  goToTab: (key: TabKey, draft?: CreativityDraft) => void;
  onDraft: (listener: (draft: CreativityDraft) => void) => () => void;
  setPendingDraft: (draft: CreativityDraft | undefined) => void;
  consumePendingDraft: () => CreativityDraft | undefined;
  setSwipeEnabled: (enabled: boolean) => void;
  openOverlay: <Key extends OverlayKey>(key: Key, payload?: OverlayPayloads[Key]) => void;
  closeOverlay: () => void;
  /** Opens a person or community above those that are open already. */
  openVkEntity: (params: VkEntityParams) => void;
  /** Closes the topmost one. */
  closeVkEntity: () => void;
  openHelp: (params: HelpParams) => void;
  closeHelp: () => void;
  /** Closes all overlays and runs `action`, unless the user wants to stay because of unsaved changes. */
  leaveOverlays: (action: () => void, isStillValid?: () => boolean) => void;
};

export type TabNavigation = NavigationActions & {
  /** The tab that is shown and at rest. */
  activeTabKey: TabKey;
  /** The tab that is shown or on its way: it loads its data while it slides in. */
  targetTabKey: TabKey;
  pendingDraft: CreativityDraft | undefined;
  activeOverlay: OverlayKey | undefined;
  overlayPayload: OverlayPayloads[OverlayKey];
  /** Counts the calls of `openOverlay`, so that a screen notices when it is opened again. */
  overlayNavigationId: number;
  /** The open people and communities of VK, the topmost last. */
  vkEntities: readonly VkEntityParams[];
  helpParams: HelpParams | undefined;
  /** The leave questions of the screens in the open overlay. */
  overlayQuestions: LeaveQuestions;
};

const nothing = () => {};

const noActions: NavigationActions = {
  goToTab: nothing,
  onDraft: () => nothing,
  setPendingDraft: nothing,
  consumePendingDraft: () => undefined,
  setSwipeEnabled: nothing,
  openOverlay: nothing,
  closeOverlay: nothing,
  openVkEntity: nothing,
  closeVkEntity: nothing,
  openHelp: nothing,
  closeHelp: nothing,
  leaveOverlays: nothing,
};

const ActionsContext = createContext(noActions);

const TabNavigationContext = createContext<TabNavigation>({
  ...noActions,
  activeTabKey: 'home',
  targetTabKey: 'home',
  pendingDraft: undefined,
  activeOverlay: undefined,
  overlayPayload: undefined,
  overlayNavigationId: 0,
  vkEntities: [],
  helpParams: undefined,
  overlayQuestions: createLeaveQuestions(),
});

/** Only the actions. They never change, so a component that uses them doesn't render again on every navigation. */
export const useNavigationActions = () => use(ActionsContext);

export const useTabNavigation = () => use(TabNavigationContext);

/** Calls `handler` with each draft that is passed to `goToTab`. */
export function useIncomingDraft(handler: (draft: CreativityDraft) => void) {
  const { onDraft } = useNavigationActions();
  const receive = useEffectEvent(handler);
  useEffect(() => onDraft((draft) => receive(draft)), [onDraft]);
}

type Overlay = { key?: OverlayKey; payload?: OverlayPayloads[OverlayKey]; navigationId: number };

type Props = PropsWithChildren<{
  activeTabKey: TabKey;
  targetTabKey?: TabKey;
  goToTab(key: TabKey): void;
  setSwipeEnabled(enabled: boolean): void;
}>;

export function TabNavigationProvider({
  children,
  activeTabKey,
  targetTabKey = activeTabKey,
  goToTab,
  setSwipeEnabled,
}: Props) {
  const [overlay, setOverlay] = useState<Overlay>({ navigationId: 0 });
  const [vkEntities, setVkEntities] = useState<readonly VkEntityParams[]>([]);
  const [helpParams, setHelpParams] = useState<HelpParams>();
  const { activeGroupId } = useActiveGroup();
  const [pendingDraft, setPendingDraft] = useState<CreativityDraft>();
  const [drafts] = useState(createEvent<[draft: CreativityDraft]>);
  const [overlayQuestions] = useState(createLeaveQuestions);
  // Counts all navigation, so that an answer to a question of `leaveOverlays` is ignored if the user has moved on.
  const navigations = useRef(0);

  const clearOverlay = () => setOverlay(({ navigationId }) => ({ navigationId }));

  function closeAll() {
    navigations.current += 1;
    clearOverlay();
    setVkEntities([]);
    setHelpParams(undefined);
  }

  function openOverlay<Key extends OverlayKey>(key: Key, payload?: OverlayPayloads[Key]) {
    navigations.current += 1;
    setVkEntities([]);
    setHelpParams(undefined);
    setOverlay(({ navigationId }) => ({ key, payload, navigationId: navigationId + 1 }));
  }

  function leaveOverlays(action: () => void, isStillValid = () => true) {
    navigations.current += 1;
    const started = navigations.current;
    const session = captureAccountSession();
    const finish = () => {
      const hasMovedOn = navigations.current !== started || !isAccountSessionCurrent(session);
      if (hasMovedOn || !isStillValid()) return;
      closeAll();
      action();
    };
    if (!isStillValid()) return;
    closeWindows();
    overlayQuestions.ask(finish);
  }

  const onOpen = useEffectEvent(openOverlay);
  const onClose = useEffectEvent(closeAll);
  // A layout effect, because the effects of the screens inside may fire these events at once.
  useLayoutEffect(() => {
    const stopOpen = onOpenOverlay((key, payload) => onOpen(key, payload));
    const stopClose = onCloseOverlays(() => onClose());
    return () => {
      stopOpen();
      stopClose();
      navigations.current += 1;
    };
  }, []);

  const actions = useStableCallbacks<NavigationActions>({
    goToTab(key, draft) {
      navigations.current += 1;
      if (draft) drafts.fire(draft);
      goToTab(key);
    },
    onDraft: drafts.listen,
    // It can wait for an answer, or for the garage to load, while another device changes the active community.
    setPendingDraft: (draft) => setPendingDraft(draft && { groupId: activeGroupId, ...draft }),
    consumePendingDraft() {
      setPendingDraft(undefined);
      return pendingDraft;
    },
    setSwipeEnabled,
    openOverlay,
    closeOverlay() {
      navigations.current += 1;
      clearOverlay();
    },
    openVkEntity(params) {
      navigations.current += 1;
      if (!Number(params.owner_id)) return;
      setVkEntities((open) =>
        open.at(-1)?.owner_id === params.owner_id ? open : [...open, params],
      );
    },
    closeVkEntity() {
      navigations.current += 1;
      setVkEntities((open) => open.slice(0, -1));
    },
    openHelp(params) {
      navigations.current += 1;
      setHelpParams(params);
    },
    closeHelp() {
      navigations.current += 1;
      setHelpParams(undefined);
    },
    leaveOverlays,
  });
  const value: TabNavigation = {
    ...actions,
    activeTabKey,
    targetTabKey,
    pendingDraft,
    activeOverlay: overlay.key,
    overlayPayload: overlay.payload,
    overlayNavigationId: overlay.navigationId,
    vkEntities,
    helpParams,
    overlayQuestions,
  };

  return (
    <ActionsContext value={actions}>
      <TabNavigationContext value={value}>{children}</TabNavigationContext>
    </ActionsContext>
  );
}
