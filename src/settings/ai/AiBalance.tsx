/*
 * Shows a card with the ProxyAPI balance, asked for only while a key is stored. The component
 * turns the query's state into one of two views: the amount with the time of the check, or a line
 * saying why there is none yet. A reply may itself carry a refusal, which counts as a successful
 * query and is told apart later, in Amount.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { AiBalanceResponseSchema, type AiBalance as Balance } from '@/records/settings/ai';
import { formatDate } from '@/ui/format/formatDate';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';

/** The balance of the stored key. A key that has just been typed must be saved first. */
export function AiBalance({ isKeyStored }: { isKeyStored: boolean }) {
  // In TanStack Query refetch runs even when the query is disabled, so the refresh button is drawn
  // only with a stored key.
  const { data, isFetching, isError, dataUpdatedAt, refetch } = useAiBalance(isKeyStored);
  // After a failed refetch the query still holds the earlier data, so data alone proves nothing:
  // without the isError check an old amount would stand there as if just confirmed.
  const isKnown = isKeyStored && !isFetching && !isError && data !== undefined;
  return (
    <SettingsCard>
      <View style={styles.title}>
        <AppText variant="row" accessibilityRole="header" style={styles.name}>
          Баланс ProxyAPI
        </AppText>
        {isKeyStored && (
          <CardRefreshAction
            label="Обновить баланс ProxyAPI"
            loading={isFetching}
            onPress={() => void refetch()}
          />
        )}
      </View>
      <View style={isKeyStored && styles.state}>
        {isKnown ? (
          <Amount balance={data} at={dataUpdatedAt} />
        ) : (
          <AppText tone="sub">{waitingText(isKeyStored, isFetching)}</AppText>
        )}
      </View>
    </SettingsCard>
  );
}

/** What is left at ProxyAPI for the stored key. */
function useAiBalance(enabled: boolean) {
  // For a minute after a reply, opening the page again shows the cached balance without a new
  // request; the refresh button asks regardless.
  return useQuery({
    queryKey: ['ai', 'balance', 'proxyapi'],
    queryFn: async () =>
      validateReply((await api.get('/ai/balance')).data, AiBalanceResponseSchema),
    enabled,
    staleTime: 60_000,
    retry: false,
    refetchOnWindowFocus: false,
    meta: { silent: true },
  });
}

function waitingText(isKeyStored: boolean, isFetching: boolean) {
  // The missing key is tested first because a disabled query has no data either, and would
  // otherwise end up with the failure text.
  if (!isKeyStored) return 'Сохраните ключ, чтобы увидеть баланс.';
  if (isFetching) return 'Запрашиваем баланс…';
  return 'Не удалось получить баланс. Попробуйте обновить.';
}

function Amount({ balance, at }: { balance: Balance; at: number }) {
  if (!balance.ok) return <AppText tone="err">{balance.error}</AppText>;
  return (
    <View aria-live="polite">
      <AppText variant="title">{`${formatRoubles(balance.balance)} ₽`}</AppText>
      <AppText variant="note" tone="sub">
        {balance.scope === 'key_budget'
          ? 'Остаток бюджета этого ключа'
          : 'Баланс аккаунта ProxyAPI'}
      </AppText>
      <AppText
        variant="note"
        tone="sub"
      >{`Проверено в ${formatDate(new Date(at), 'HH:mm')}`}</AppText>
    </View>
  );
}

function formatRoubles(amount: number): string {
  // The sign is taken off before the split and put back from the amount itself, as the whole part
  // can't carry it below one rouble: -0.5 gives "0" and "50", and is shown as −0,50.
  const [whole, kopecks] = Math.abs(amount).toFixed(2).split('.');
  return `${amount < 0 ? '−' : ''}${groupDigits(Number(whole))},${kopecks}`;
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  name: { flex: 1 },
  // As high as the amount, so that the models below don't move while it is loading.
  state: { minHeight: 58 },
});
