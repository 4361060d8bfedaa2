import type { Notice, NoticeChannel } from './notifications.ts';

export type { Notice, NoticeChannel };

export async function getNotificationPermission(): Promise<string> {
  return Notification.permission === 'default' ? 'undetermined' : Notification.permission;
}

export async function askNotificationPermission(): Promise<string> {
  await Notification.requestPermission();
  return getNotificationPermission();
}

export async function createNoticeChannel(_channel: NoticeChannel): Promise<void> {}

export async function showNotice({ title, body, data }: Notice): Promise<void> {
  if (Notification.permission === 'granted') new Notification(title, { body, data });
}
