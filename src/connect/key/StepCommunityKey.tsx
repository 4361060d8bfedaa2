import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { VkKeyMatch } from '@/core/shares/vkKeys';
import type { BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ListSkeleton } from '@/ui/kit/ListSkeleton';
import { type StepFrame, StepLayout } from '../StepLayout';
import { CommunityKeySheet } from './CommunityKeySheet';
import { CommunityKeyStatus } from './CommunityKeyStatus';
import { LEAD, ONE_LINE } from './communityKeyTexts';
import { KeyFoundSheet } from './KeyFoundSheet';
import { useCommunityKeyActions } from './useCommunityKeyActions';
import { useCommunityKeyRows } from './useCommunityKeyRows';

type Props = {
  frame: StepFrame;
  /** Only this community is listed. */
  onlyGroupId?: string;
  /** A key shared from another app. */
  found: VkKeyMatch | null;
  onFoundTaken: () => void;
  onDone: () => void;
  onBusy: (busy: boolean) => void;
};

/** Lists the communities with the state of their keys; each is got, taken in or declined here. */
export function StepCommunityKey({
  frame,
  onlyGroupId,
  found,
  onFoundTaken,
  onDone,
  onBusy,
}: Props) {
  const rows = useCommunityKeyRows(onlyGroupId);
  const [openId, setOpenId] = useState<string | null>(null);
  const keySheet = useRef<BottomSheetHandle>(null);
  const foundSheet = useRef<BottomSheetHandle>(null);
  const actions = useCommunityKeyActions({ onBusy, onSaved: () => keySheet.current?.dismiss() });
  const { busy, error, work } = actions;
  const open = rows?.find(({ id }) => id === openId) ?? null;
  const pending = rows?.filter(({ hasKey, skipped }) => !hasKey && !skipped) ?? [];

  useEffect(() => {
    if (!found) return;
    keySheet.current?.dismiss();
    foundSheet.current?.present();
  }, [found]);

  function insert({ groupId, key }: VkKeyMatch) {
    foundSheet.current?.dismiss();
    const target = rows?.find(({ id }) => id === groupId);
    if (target) void actions.submit(target, key);
    else {
      actions.setError(
        `Сообщество с номером ${groupId ?? '?'} не подключено в Razude. Сначала добавьте его на шаге «Сообщество».`,
      );
    }
  }

  const isDone = rows && pending.length === 0;
  return (
    <StepLayout
      {...frame}
      // The main button says the same.
      onSkipAll={undefined}
      next={{
        title: isDone ? 'Готово' : 'Пропустить пока',
        variant: isDone ? 'primary' : 'secondary',
        onPress: onDone,
      }}
      hint={isDone ? undefined : 'Напомним карточкой на главном экране'}
    >
      <AppText>{LEAD}</AppText>
      <AppText tone="sub">{ONE_LINE}</AppText>
      {!rows && <ListSkeleton />}
      {rows && rows.length > 0 && (
        <AppGroup>
          {rows.map((row) => (
            <CommunityKeyStatus
              key={row.id}
              row={row}
              doing={work?.id === row.id ? work.doing : null}
              disabled={busy}
              onGetKey={() => {
                actions.setError('');
                setOpenId(row.id);
                keySheet.current?.present();
              }}
            />
          ))}
        </AppGroup>
      )}
      {pending.map((row) => (
        <AppLink
          key={row.id}
          title={`Не нужно в «${row.name}»`}
          disabled={busy}
          onPress={() => actions.skip(row)}
          style={styles.centred}
        />
      ))}
      {error !== '' && !open && (
        <AppText tone="err" accessibilityRole="alert">
          {error}
        </AppText>
      )}
      <CommunityKeySheet
        ref={keySheet}
        group={open}
        busy={busy}
        error={error}
        onOpenVk={() => open && actions.openVk(open)}
        onShare={() => open && actions.share(open)}
        onSubmit={(text) => open && void actions.submit(open, text)}
        onDismiss={() => setOpenId(null)}
      />
      <KeyFoundSheet
        ref={foundSheet}
        match={found}
        onInsert={insert}
        onNotNow={() => foundSheet.current?.dismiss()}
        onDismiss={onFoundTaken}
      />
    </StepLayout>
  );
}

const styles = StyleSheet.create({ centred: { alignSelf: 'center' } });
