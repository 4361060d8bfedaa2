import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { useIsAnyChecking } from '@/garage/data/writes/publications';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { canSendAll, type LinkList } from './createLinkList';
import { isWaiting } from './LinkSlot';
import { PostSlot } from './PostSlot';
import { useLinkList } from './useLinkList';

/** The links to posts, each with its own buttons, and one for all of them. */
export function LinkSlots() {
  const list = useLinkList();
  // Only the ids, so that typing in one slot doesn't render the others again.
  const ids = useStore(
    list.store,
    useShallow(({ slots }) => slots.map(({ id }) => id)),
  );
  return (
    <>
      {ids.map((id, index) => (
        <PostSlot key={id} list={list} id={id} index={index} isLast={index === ids.length - 1} />
      ))}
      <SendArea list={list} />
    </>
  );
}

function SendArea({ list }: { list: LinkList }) {
  const { ink } = useAppTheme();
  const sendingAll = useStore(list.store, (state) => state.sendingAll);
  const count = useStore(list.store, ({ slots }) => slots.filter(isWaiting).length);
  const isReady = useStore(list.store, canSendAll);
  const requests = useStore(
    list.store,
    useShallow(({ slots }) => slots.flatMap(({ request }) => request?.id ?? [])),
  );
  const isWaitingForConnection = useIsAnyChecking(requests);
  if (sendingAll > 0) {
    return (
      <View style={styles.area} aria-live="polite">
        <ActivityIndicator size="large" color={ink.accent} />
        <AppText tone="sub" centred>
          {isWaitingForConnection
            ? 'Связь прервалась. Продолжим сами, как только она появится'
            : `Отправка ${sendingAll}...`}
        </AppText>
        <AppButton title="Остановить" variant="secondary" onPress={list.stopSending} />
      </View>
    );
  }
  if (count < 2) return null;
  return (
    <View style={styles.area}>
      <AppButton
        title={`Разместить все (${count})`}
        disabled={!isReady}
        onPress={() => void list.sendAll()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { gap: Spacing.sm, marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
});
