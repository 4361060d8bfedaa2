import * as Notifications from 'expo-notifications';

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
