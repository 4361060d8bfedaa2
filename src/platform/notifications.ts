import Constants from 'expo-constants';
import * as Notifications from 'expo-notifications';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

export type NoticeChannel = {
  id: string;
  name: string;
  vibrationPattern?: number[];
  sound?: string;
};

export type Notice = {
  title: string;
  body: string;
  channelId: string;
  sound?: string;
  data?: Record<string, unknown>;
};

/** A tap on a notice. Android may report the same tap twice, with the same `key`. */
export type NoticeTap = { key: string; data: unknown };

// Without this handler no notice is shown while the app is open.
Notifications.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: false,
  }),
});

/** The system's value, such as "granted" or "denied". */
export async function getNotificationPermission(): Promise<string> {
  return (await Notifications.getPermissionsAsync()).status;
}

export async function askNotificationPermission(): Promise<string> {
  return (await Notifications.requestPermissionsAsync()).status;
}

/** Creates an Android channel whose notices pop up with a sound. */
export async function createNoticeChannel({ id, ...channel }: NoticeChannel): Promise<void> {
  await Notifications.setNotificationChannelAsync(id, {
    ...channel,
    importance: Notifications.AndroidImportance.HIGH,
  });
}

export async function showNotice({ channelId, ...content }: Notice): Promise<void> {
  await Notifications.scheduleNotificationAsync({ content, trigger: { channelId } });
}

/** Removes all of the app's notices from the status bar, pushes included. */
export async function clearNotices(): Promise<void> {
  await Notifications.dismissAllNotificationsAsync();
}

export async function hasNoticeChannel(id: string): Promise<boolean> {
  return (await Notifications.getNotificationChannelAsync(id)) !== null;
}

/** The address of this phone for pushes; undefined in a build without a push project. */
export async function getPushToken(): Promise<string | undefined> {
  const projectId = Constants.expoConfig?.extra?.eas?.projectId;
  if (projectId) return (await Notifications.getExpoPushTokenAsync({ projectId })).data;
  console.warn('[Push] This build has no push project');
  return undefined;
}

/** Makes the phone unreachable for whoever still has its address; the next `getPushToken` makes it reachable again. */
export async function deletePushToken(): Promise<void> {
  // Otherwise Expo would pass the pushes on to the phone's next token.
  await Notifications.setAutoServerRegistrationEnabledAsync(false);
  await Notifications.unregisterForNotificationsAsync();
}

function toNoticeTap({
  notification,
  actionIdentifier,
}: Notifications.NotificationResponse): NoticeTap {
  const { request, date } = notification;
  return {
    key: [request.identifier, date, actionIdentifier].join(':'),
    data: request.content.data,
  };
}

export function onNoticeTap(listener: (tap: NoticeTap) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) =>
    listener(toNoticeTap(response)),
  );
  return () => subscription.remove();
}

const LAUNCH_KEY = 'last_launch_tap';

/**
 * The tap that has started the app, but only once: when Android restarts a killed app, it reports the old tap
 * again.
 */
export async function getLaunchTap(): Promise<NoticeTap | undefined> {
  const response = Notifications.getLastNotificationResponse();
  if (!response) return undefined;
  const tap = toNoticeTap(response);
  if ((await getDeviceItem(LAUNCH_KEY)) === tap.key) return undefined;
  await setDeviceItem(LAUNCH_KEY, tap.key);
  return tap;
}

export async function forgetLastTap(): Promise<void> {
  Notifications.clearLastNotificationResponse();
}
