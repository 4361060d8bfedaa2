import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import { copyOwnText } from '@/drafts/copyOwnText';
import type { GarageScopeGroup } from '@/garage/data/scope/garageScopeGroups';
import { useSharedGarageLease } from '@/garage/data/team/SharedGarageLeaseContext';
import {
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { leaseKey } from '@/garage/data/team/sharedGarageLease';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { Spacing } from '@/ui/tokens';

const ENDED = 'Доступ к группе закрыт';
const copyTexts = {
  running: `${ENDED}. Ваш текст сохранён ниже`,
  done: `${ENDED}. Ваш текст скопирован — вставьте его, куда нужно`,
  failed: `${ENDED}. Не удалось скопировать ваш текст`,
};

type Props = {
  /** The teams' garages: names those that the user has left while something was under way there. */
  groups: readonly GarageScopeGroup[];
};

/** Tells that a team's garage is closed for the user, and gives him back what he was writing there. */
export function GarageAccessSheet({ groups }: Props) {
  const { notice, copy, close } = useSharedGarageNotices(groups);
  const sheet = useRef<BottomSheetHandle>(null);
  const isOpen = notice !== null;
  useEffect(() => {
    if (isOpen) sheet.current?.present();
    else sheet.current?.dismiss();
  }, [isOpen]);

  // While the sheet closes it goes on showing what it said.
  const [shown, setShown] = useState(notice);
  if (notice && notice !== shown) setShown(notice);
  const copied = shown?.copied;
  return (
    <AppBottomSheet ref={sheet} snapPoints={['45%', '80%']} onDismiss={close}>
      <View style={styles.parts}>
        <AppText variant="heading" accessibilityRole="header" aria-live="polite">
          {copied ? copyTexts[copied] : ENDED}
        </AppText>
        {copied && copied !== 'done' && (
          <>
            <AppText selectable>{shown?.ownText}</AppText>
            <AppButton title="Скопировать" onPress={() => notice && void copy(notice)} />
          </>
        )}
        <AppButton title="Понятно" variant="secondary" onPress={close} />
      </View>
    </AppBottomSheet>
  );
}

type GarageAccessNotice = {
  id: number;
  /** What the user was writing when the access ended. */
  ownText: string;
  /** What has become of copying it. */
  copied?: keyof typeof copyTexts;
};

/** The notice about the garage on screen. Other answers of the team's service are told as toasts. */
function useSharedGarageNotices(groups: readonly GarageScopeGroup[]) {
  const lease = useSharedGarageLease();
  const [notice, setNotice] = useState<GarageAccessNotice | null>(null);

  async function copy({ id, ownText }: GarageAccessNotice) {
    const copied = await copyOwnText(ownText).then(
      () => 'done' as const,
      () => 'failed' as const,
    );
    // The sheet may be closed by now, or show a newer notice.
    setNotice((shown) => (shown?.id === id ? { ...shown, copied } : shown));
  }

  const handle = useEffectEvent((event: SharedGarageEvent) => {
    const { type, id, ownText, detail } = event;
    if (!lease || leaseKey(event.lease) !== leaseKey(lease)) {
      const left = groups.find((group) => group.id === event.lease.scopeKey);
      if (detail) toast.error(left ? `Гараж ${quoteName(left.name)}. ${detail}` : detail);
      return;
    }
    if (type === 'detail') toast.error(detail ?? 'Не удалось выполнить действие');
    if (type !== 'revoke' && type !== 'fallback') return;
    if (!ownText && (type === 'fallback' || event.reason === 'focus')) return;
    const next: GarageAccessNotice = { id, ownText, ...(ownText && { copied: 'running' }) };
    setNotice(next);
    if (ownText) void copy(next);
  });
  useEffect(() => subscribeSharedGarageEvents((event) => handle(event)), []);

  return { notice, copy, close: () => setNotice(null) };
}

const styles = StyleSheet.create({ parts: { gap: Spacing.lg } });
