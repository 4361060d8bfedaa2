import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { getSessionCache } from '@/core/cache/sessionCache';
import { extractErrorMessage, NO_CONNECTION_TEXT } from '@/core/errors/errorTexts';
import { logFailure } from '@/core/errors/localLog';
import {
  type AccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { keepLogin } from '@/core/settings/saveSettings';
import { refreshSettings, useSettings } from '@/core/settings/settings';
import { holdSaves } from '@/core/settings/settingsQueue';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { toast } from '@/core/toast';
import { vkAuthState } from '@/core/vkSetup/vkAuthState';
import { showAlert } from '@/platform/dialogs/alert';
import { openAuthBrowser } from '@/platform/dialogs/authBrowser';
import type { Settings } from '@/records/settings/settings';
import { readVkConnectStart, readVkConnectStatus } from '@/records/vk/vkConnect';
import { VkLoginController, type VkLoginState } from './VkLoginController';
import { OPEN_FAILED_TEXT } from './vkLoginTexts';

const VK_RETURN_URL = 'razude://vk-connected';
/** Shorter than usual: a status request that hangs would use up the time for which a login is polled. */
const STATUS_TIMEOUT = 10_000;

type VkLogin = VkLoginState & {
  start(): void;
  check(): void;
  cancel(): void;
  notMe(): void;
  reset(): void;
};

/** The login of the user's own VK page. It lives as long as the screen that calls this. */
export function useVkLogin(): VkLogin {
  const [{ controller, attach, ...actions }] = useState(createVkLogin);
  const state = useSyncExternalStore(controller.subscribe, controller.state);
  useEffect(attach, [attach]);

  // A login that has worked can end while its screen stays open: another device disconnects the page, or VK does.
  const { data: settings } = useSettings({ snapshot: true });
  const isConnected = vkAuthState(settings) === 'vkid';
  const forgetLogin = useEffectEvent(() => {
    if (state.phase === 'done') controller.reset();
  });
  useEffect(() => {
    if (!isConnected) forgetLogin();
  }, [isConnected]);
  return { ...state, ...actions };
}

/** Request options that abort a login's requests when its screen is closed or the account session ends. */
type RequestScope = { signal: AbortSignal; _accountSession: AccountSession };

/**
 * A save would send the settings from before a login, and so remove it: none may run until the latest login has
 * ended, on whichever screen it was begun.
 */
let heldSaves: ReturnType<typeof holdSaves> | undefined;

function createVkLogin() {
  // An aborted signal can't be used again, so each mount sets a new scope.
  let scope: RequestScope | undefined;
  const isActive = () => scope?.signal.aborted === false;
  let saves: typeof heldSaves;
  let before: Settings | undefined;

  const controller = new VkLoginController({
    async start(force) {
      heldSaves?.release();
      heldSaves = holdSaves();
      saves = heldSaves;
      await saves.isHeld;
      before = readShownSettings();
      const body = { force_account_choice: force, client: 'android', return_url: VK_RETURN_URL };
      try {
        const { data } = await api.post('/vk-connect/vkid/start', body, scope);
        return validateReply(data, readVkConnectStart);
      } catch (error) {
        throw new Error(extractErrorMessage(error));
      }
    },
    async status(connectId) {
      const path = `/vk-connect/vkid/status/${encodeURIComponent(connectId)}`;
      const { data } = await api.get(path, { ...scope, timeout: STATUS_TIMEOUT });
      const reply = validateReply(data, readVkConnectStatus);
      if (reply.status !== 'done' || !scope) return reply;
      const settings = await reloadSettings(scope);
      // Another device can have removed it again with a save that began earlier.
      if (settings && !settings.vk_token)
        return { ...reply, status: 'error', error: 'overwritten' };
      return reply;
    },
    onDone() {
      const saved = readShownSettings();
      if (before && saved) keepLogin(before, saved);
    },
    async openBrowser(url) {
      try {
        return await openAuthBrowser(url, VK_RETURN_URL);
      } catch (error) {
        logFailure('vkLogin: browser failed', error);
        showAlert('Вход через ВКонтакте', OPEN_FAILED_TEXT);
        return 'dismiss';
      }
    },
  });

  controller.subscribe(() => {
    const { phase } = controller.state();
    if (phase !== 'opening' && phase !== 'waiting') saves?.release();
  });

  /** Ties the login to the mounted screen and to the account session. */
  function attach() {
    const closing = new AbortController();
    scope = { signal: closing.signal, _accountSession: captureAccountSession() };
    const end = () => {
      closing.abort();
      controller.dispose();
      saves?.release();
    };
    const stopSession = subscribeAccountSession(end);
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') controller.onAppActive();
    });
    return () => {
      stopSession();
      returning.remove();
      end();
    };
  }

  return {
    controller,
    attach,
    start: () => void (isActive() && controller.start()),
    notMe: () => void (isActive() && controller.notMe()),
    check: async () => {
      const isAnswered = await controller.check();
      const { phase } = controller.state();
      if (!isAnswered) toast.error(NO_CONNECTION_TEXT);
      else if (phase !== 'done' && phase !== 'error') {
        toast.info('ВКонтакте пока не подтвердил вход');
      }
    },
    cancel: () => void controller.cancel(),
    reset: () => controller.reset(),
  };
}

const readShownSettings = () => getSessionCache().queryClient.getQueryData<Settings>(SETTINGS_KEY);

/** Reloads the settings, so that every screen learns that VK is connected. */
async function reloadSettings({ signal, _accountSession }: RequestScope) {
  const { queryClient } = getSessionCache();
  try {
    return await refreshSettings(_accountSession, signal);
  } catch (error) {
    logFailure('vkLogin: settings refetch failed', error);
    void queryClient.invalidateQueries({ queryKey: SETTINGS_KEY });
    return undefined;
  }
}
