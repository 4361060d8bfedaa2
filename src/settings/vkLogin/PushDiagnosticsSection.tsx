import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import {
  getPushDiagnostics,
  type PushDiagnostics,
  sendServerTestPush,
  type TestPushReply,
} from '@/core/push/diagnostics';
import { registerPushToken } from '@/core/push/registration';
import { toast } from '@/core/toast';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** Shows what stands between the service and a push on this phone: permission, token, registration, channel. */
export function PushDiagnosticsSection() {
  const [found, setFound] = useState<PushDiagnostics>();
  const [isBusy, setIsBusy] = useState(true);
  const [isTesting, setIsTesting] = useState(false);

  useEffect(() => {
    void getPushDiagnostics().then((diagnostics) => {
      setFound(diagnostics);
      setIsBusy(false);
    });
  }, []);

  async function register() {
    setIsBusy(true);
    if (await registerPushToken({ requestPermissions: true })) {
      toast.success('Push-токен зарегистрирован');
    } else toast.error('Не удалось зарегистрировать push-токен');
    setFound(await getPushDiagnostics());
    setIsBusy(false);
  }

  async function test() {
    setIsTesting(true);
    try {
      const reply = await sendServerTestPush();
      setFound(await getPushDiagnostics());
      const problem = testProblem(reply);
      if (problem) toast.error(problem);
      else toast.success('Тестовый push отправлен сервером');
    } catch {
      toast.error('Не удалось отправить тестовый push');
    }
    setIsTesting(false);
  }

  const token = found?.devicePushToken;
  return (
    <>
      <AppGroup>
        <AppRow
          title="Разрешение Android"
          subtitle={permissionText(found)}
          right={isBusy && <ActivityIndicator size="small" />}
        />
        <AppRow
          title="Push-токен телефона"
          subtitle={token ? `${token.slice(0, 24)}…` : 'Нет token'}
        />
        <AppRow title="Сервер" subtitle={serverText(found)} />
        <AppRow
          title="Канал шторки"
          subtitle={found?.androidChannelReady ? 'Канал создан' : 'Канал не создан'}
        />
      </AppGroup>
      <View style={styles.foot}>
        {found?.error && <AppText tone="err">{found.error}</AppText>}
        <AppButton
          title="Зарегистрировать token"
          variant="secondary"
          loading={isBusy}
          onPress={() => void register()}
        />
        <AppButton
          title="Тестовый серверный push"
          variant="secondary"
          loading={isTesting}
          onPress={() => void test()}
        />
      </View>
    </>
  );
}

function permissionText(found: PushDiagnostics | undefined): string {
  if (!found) return 'Не проверено';
  if (found.granted) return 'Разрешено';
  return found.permissionStatus === 'denied' ? 'Запрещено Android' : 'Не запрошено';
}

function serverText(found: PushDiagnostics | undefined): string {
  if (!found) return 'Не проверено';
  if (found.serverCurrentTokenActive) return 'Этот телефон зарегистрирован';
  return found.serverActiveTokens
    ? `Активных устройств: ${found.serverActiveTokens}`
    : 'Токенов нет';
}

function testProblem({ active_tokens, tickets = [] }: TestPushReply): string | undefined {
  if (active_tokens === 0) return 'На сервере нет активных push-токенов';
  const refused = tickets.find(({ status }) => status === 'error');
  if (!refused) return undefined;
  return refused.details?.error === 'InvalidCredentials'
    ? 'Сервис push-уведомлений отказал: в сборке не настроены ключи Android'
    : refused.message || 'Сервис push-уведомлений не принял тестовый push';
}

const styles = StyleSheet.create({ foot: { marginHorizontal: Spacing.lg, gap: Spacing.md } });
