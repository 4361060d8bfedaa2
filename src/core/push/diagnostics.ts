import { logFailure } from '@/core/errors/localLog';
import { getNotificationPermission, hasNoticeChannel } from '@/platform/notifications';
import type { NotificationsStatus } from '@/records/settings/push';
import { api } from '../api/api';
import { assertAccountSession, captureAccountSession } from '../session/accountSession';
import { CHANNEL_ID } from './notificationChannel';
import { devicePushToken } from './pushToken';

export type PushDiagnostics = {
  granted: boolean;
  /** The platform's own word, such as "granted". */
  permissionStatus: string;
  devicePushToken?: string;
  androidChannelReady: boolean;
  /** How many devices get the account's pushes. */
  serverActiveTokens?: number;
  serverCurrentTokenActive?: boolean;
  /** The message for the user when a check failed. */
  error?: string;
};

export type TestPushReply = {
  active_tokens?: number;
  tickets?: { status?: string; message?: string; details?: { error?: string } }[];
};

/** Checks everything that pushes to this phone depend on: permission, channel, token and the service's list. */
export async function getPushDiagnostics(): Promise<PushDiagnostics> {
  const session = captureAccountSession();
  let permissionStatus: string;
  try {
    permissionStatus = await getNotificationPermission();
  } catch {
    const error = 'Модуль уведомлений недоступен (нужна полная сборка приложения)';
    return { granted: false, permissionStatus: 'unknown', androidChannelReady: false, error };
  }
  const token = await devicePushToken();
  const found: PushDiagnostics = {
    granted: permissionStatus === 'granted',
    permissionStatus,
    androidChannelReady: await hasNoticeChannel(CHANNEL_ID).catch(() => false),
    devicePushToken: token,
  };
  try {
    assertAccountSession(session);
    const params = token ? { token } : undefined;
    const { data } = await api.get<NotificationsStatus>('/notifications/status', { params });
    return {
      ...found,
      serverActiveTokens: data.active_tokens,
      serverCurrentTokenActive: data.current_token_active ?? undefined,
    };
  } catch (error) {
    logFailure('[Push] No status:', error);
    return { ...found, error: 'Не удалось получить статус с сервера' };
  }
}

/** Asks the service to send a push to this phone, or to all phones of the account when it has no token. */
export async function sendServerTestPush(): Promise<TestPushReply> {
  const session = captureAccountSession();
  const token = await devicePushToken();
  assertAccountSession(session);
  return (await api.post<TestPushReply>('/notifications/test-push', token ? { token } : {})).data;
}
