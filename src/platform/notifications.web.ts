import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Notice, NoticeChannel, NoticeTap } from './notifications.ts';

export type { Notice, NoticeChannel, NoticeTap };

export async function getNotificationPermission(): Promise<string> {
  return Notification.permission === 'default' ? 'undetermined' : Notification.permission;
}

export async function askNotificationPermission(): Promise<string> {
  await Notification.requestPermission();
  return getNotificationPermission();
}

export async function createNoticeChannel(_channel: NoticeChannel): Promise<void> {}

export async function showNotice({ title, body, data }: Notice): Promise<void> {
  if (Notification.permission !== 'granted') return;
  const notice = new Notification(title, { body });
  openNotices.add(notice);
  notice.onclick = () => {
    window.focus();
    window.dispatchEvent(new CustomEvent(TAP, { detail: data }));
  };
}

const openNotices = new Set<Notification>();

export async function clearNotices(): Promise<void> {
  for (const notice of openNotices) notice.close();
  openNotices.clear();
}

export async function hasNoticeChannel(_id: string): Promise<boolean> {
  return true;
}

/** A fictitious token: no pushes arrive, but the service can list this browser among the account's devices. */
export async function getPushToken(): Promise<string | undefined> {
  const token = localStorage.getItem('push_token') ?? `browser-${generateUuidv7()}`;
  localStorage.setItem('push_token', token);
  return token;
}

export async function deletePushToken(): Promise<void> {
  localStorage.removeItem('push_token');
}

/** Dispatch this event with a push's data as its `detail` to simulate a tap on it. */
const TAP = 'noticetap';

export function onNoticeTap(listener: (tap: NoticeTap) => void): () => void {
  const onTap = (event: Event) =>
    listener({ key: generateUuidv7(), data: (event as CustomEvent).detail });
  window.addEventListener(TAP, onTap);
  return () => window.removeEventListener(TAP, onTap);
}

/** Open "/?push={"type":…}" to start the app as if by a tap on that push. */
export async function getLaunchTap(): Promise<NoticeTap | undefined> {
  const data = new URLSearchParams(location.search).get('push');
  return data ? { key: data, data: JSON.parse(data) } : undefined;
}

export async function forgetLastTap(): Promise<void> {
  // On a desktop `npm start` shows the app in a frame, whose page has the same address.
  for (const { location, history } of [window, window.parent]) {
    const address = new URL(location.href);
    address.searchParams.delete('push');
    history.replaceState(history.state, '', address);
  }
}
