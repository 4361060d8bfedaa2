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
import { createEvent } from '@/core/events/createEvent';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { onCloseOverlays, onOpenOverlay } from './buses';
import type { CreativityDraft } from './CreativityDraft';
import { createLeaveQuestions, type LeaveQuestions } from './leaveQuestion';
import type { OverlayKey, OverlayPayloads } from './overlayKeys';
import type { TabKey } from './routes';

export type VkEntityParams = {
  /** Positive for a person, negative for a community. */
  owner_id: string;
  name?: string;
  avatar?: string;
};

export type HelpParams = { page?: string; anchor?: string };

export type NavigationActions = {
  /** A `draft` also goes to whoever listens with `useIncomingDraft`. */
  goToTab: (key: TabKey, draft?: CreativityDraft) => void;
  onDraft: (listener: (draft: CreativityDraft) => void) => () => void;
  setPendingDraft: (draft: CreativityDraft | undefined) => void;
  consumePendingDraft: () => CreativityDraft | undefined;
  setSwipeEnabled: (enabled: boolean) => void;
  openOverlay: <Key extends OverlayKey>(key: Key, payload?: OverlayPayloads[Key]) => void;
  closeOverlay: () => void;
  /** Over the one that is open: people lead to communities and back. */
  openVkEntity: (params: VkEntityParams) => void;
  /** Closes the newest one. */
  closeVkEntity: () => void;
  openHelp: (params: HelpParams) => void;
  closeHelp: () => void;
  /** Closes every layer and runs `action`, once the screens in them have agreed to be left. */
  leaveOverlays: (action: () => void, isStillValid?: () => boolean) => void;
};

export type TabNavigation = NavigationActions & {
  activeTabKey: TabKey;
  pendingDraft: CreativityDraft | undefined;
  activeOverlay: OverlayKey | undefined;
  overlayPayload: OverlayPayloads[OverlayKey];
  /** One more on every `openOverlay`: tells a new request from a repeated draw. */
  overlayNavigationId: number;
  /** The people and communities of VK that are open, each over the one before. */
  vkEntities: readonly VkEntityParams[];
  helpParams: HelpParams | undefined;
  /** What the screens in the open overlay ask before they are left. */
  overlayQuestions: LeaveQuestions;
};

const nothing = () => {};

const idle: NavigationActions = {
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

const ActionsContext = createContext(idle);

const TabNavigationContext = createContext<TabNavigation>({
  ...idle,
  activeTabKey: 'home',
  pendingDraft: undefined,
  activeOverlay: undefined,
  overlayPayload: undefined,
  overlayNavigationId: 0,
  vkEntities: [],
  helpParams: undefined,
  overlayQuestions: createLeaveQuestions(),
});

/** For whoever only leads elsewhere: the same for good, so nothing draws anew when a layer opens or closes. */
export const useNavigationActions = () => use(ActionsContext);

export const useTabNavigation = () => use(TabNavigationContext);

/** Every draft given to `goToTab` reaches `handler` while the calling component is mounted. */
export function useIncomingDraft(handler: (draft: CreativityDraft) => void) {
  const { onDraft } = useNavigationActions();
  const receive = useEffectEvent(handler);
  useEffect(() => onDraft((draft) => receive(draft)), [onDraft]);
}

type Overlay = { key?: OverlayKey; payload?: OverlayPayloads[OverlayKey]; navigationId: number };

type Props = PropsWithChildren<{
  activeTabKey: TabKey;
  goToTab(key: TabKey): void;
  setSwipeEnabled(enabled: boolean): void;
}>;

export function TabNavigationProvider({ children, activeTabKey, goToTab, setSwipeEnabled }: Props) {
  const [overlay, setOverlay] = useState<Overlay>({ navigationId: 0 });
  const [vkEntities, setVkEntities] = useState<readonly VkEntityParams[]>([]);
  const [helpParams, setHelpParams] = useState<HelpParams>();
  const [pendingDraft, setPendingDraft] = useState<CreativityDraft>();
  const [drafts] = useState(createEvent<[draft: CreativityDraft]>);
  const [overlayQuestions] = useState(createLeaveQuestions);
  // Counts every navigation, so that a late answer in `leaveOverlays` can tell whether the user has moved on.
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
    if (isStillValid()) overlayQuestions.ask(finish);
  }

  const openFromBus = useEffectEvent(openOverlay);
  const closeFromBus = useEffectEvent(closeAll);
  // Before the effects of the screens within, which may fire at once.
  useLayoutEffect(() => {
    const stopOpen = onOpenOverlay((key, payload) => openFromBus(key, payload));
    const stopClose = onCloseOverlays(() => closeFromBus());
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
    setPendingDraft,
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
