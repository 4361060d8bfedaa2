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

/** The user opened a notice; the same tap, told twice, has the same key. */
export type NoticeTap = { key: string; data: unknown };

// Without this a notice that arrives while the app is open is not shown.
Notifications.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: false,
  }),
});

/** The platform's own word, such as "granted" or "denied". */
export async function getNotificationPermission(): Promise<string> {
  return (await Notifications.getPermissionsAsync()).status;
}

export async function askNotificationPermission(): Promise<string> {
  return (await Notifications.requestPermissionsAsync()).status;
}

/** Makes a channel whose notices ring and show at once. */
export async function createNoticeChannel({ id, ...channel }: NoticeChannel): Promise<void> {
  await Notifications.setNotificationChannelAsync(id, {
    ...channel,
    importance: Notifications.AndroidImportance.HIGH,
  });
}

export async function showNotice({ channelId, ...content }: Notice): Promise<void> {
  await Notifications.scheduleNotificationAsync({ content, trigger: { channelId } });
}

/** Takes away all that are still on show, pushes included. */
export async function clearNotices(): Promise<void> {
  await Notifications.dismissAllNotificationsAsync();
}

export async function hasNoticeChannel(id: string): Promise<boolean> {
  return (await Notifications.getNotificationChannelAsync(id)) !== null;
}

/** Where pushes for this phone are sent to; undefined in a build without a push project. */
export async function getPushToken(): Promise<string | undefined> {
  const projectId = Constants.expoConfig?.extra?.eas?.projectId;
  if (projectId) return (await Notifications.getExpoPushTokenAsync({ projectId })).data;
  console.warn('[Push] This build has no push project');
  return undefined;
}

function tapOf({ notification, actionIdentifier }: Notifications.NotificationResponse): NoticeTap {
  const { request, date } = notification;
  return {
    key: [request.identifier, date, actionIdentifier].join(':'),
    data: request.content.data,
  };
}

export function onNoticeTap(listener: (tap: NoticeTap) => void): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) =>
    listener(tapOf(response)),
  );
  return () => subscription.remove();
}

const LAUNCH_KEY = 'last_launch_tap';

/** The tap that started the app: once, though Android restarts an app that it had ended with the same tap. */
export async function getLaunchTap(): Promise<NoticeTap | undefined> {
  const response = Notifications.getLastNotificationResponse();
  if (!response) return undefined;
  const tap = tapOf(response);
  if ((await getDeviceItem(LAUNCH_KEY)) === tap.key) return undefined;
  await setDeviceItem(LAUNCH_KEY, tap.key);
  return tap;
}

export async function forgetLastTap(): Promise<void> {
  Notifications.clearLastNotificationResponse();
}
