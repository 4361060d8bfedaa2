import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { RowsSkeleton } from '../RowsSkeleton';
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
  /** Leads to the communities; the key found is offered again afterwards. */
  onAddCommunity: () => void;
  onDone: () => void;
  onBusy: (busy: boolean) => void;
};

/** Lists the communities with the state of their keys; each is got, taken in or declined here. */
export function StepCommunityKey({
  frame,
  onlyGroupId,
  found,
  onFoundTaken,
  onAddCommunity,
  onDone,
  onBusy,
}: Props) {
  const rows = useCommunityKeyRows(onlyGroupId);
  const [openId, setOpenId] = useState<string | null>(null);
  const [typed, setTyped] = useState<Record<string, string>>({});
  const actions = useCommunityKeyActions({ onBusy, onSaved: () => setOpenId(null) });
  const { busy, error, work } = actions;
  const pending = rows?.filter(({ hasKey, skipped }) => !hasKey && !skipped) ?? [];
  const target = rows?.find(({ id }) => id === found?.groupId);
  const isHomeless = Boolean(found && rows && !target);
  const isDone = rows && pending.length === 0 && !isHomeless;
  // A key found comes first; the sheet it came upon is back afterwards.
  const open = (!found && rows?.find(({ id }) => id === openId)) || null;

  function insert({ key }: VkKeyMatch) {
    onFoundTaken();
    setOpenId(null);
    if (target) void actions.submit(target, key);
  }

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
      hint={pending.length > 0 ? 'Напомним карточкой на главном экране' : undefined}
    >
      <AppText>{LEAD}</AppText>
      <AppText tone="sub">{ONE_LINE}</AppText>
      {isHomeless && (
        <AppCard outline="warn">
          <AppText accessibilityRole="alert">
            {`Сообщество с номером ${found?.groupId} не подключено в Razude. Сначала добавьте его на шаге «Сообщество».`}
          </AppText>
          <AppButton title="Добавить сообщество" onPress={onAddCommunity} />
        </AppCard>
      )}
      {!rows && <RowsSkeleton />}
      {rows && rows.length > 0 && (
        <View style={styles.wide}>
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
                }}
                onSkip={() => actions.skip(row)}
              />
            ))}
          </AppGroup>
        </View>
      )}
      {error !== '' && !open && (
        <AppText tone="err" accessibilityRole="alert">
          {error}
        </AppText>
      )}
      <CommunityKeySheet
        group={open}
        text={(open && typed[open.id]) ?? ''}
        onChangeText={(text) => open && setTyped({ ...typed, [open.id]: text })}
        busy={busy}
        error={error}
        onOpenVk={actions.openVk}
        onShare={actions.share}
        onSubmit={(row) => void actions.submit(row, typed[row.id] ?? '')}
        onClose={() => setOpenId(null)}
      />
      <KeyFoundSheet match={target ? found : null} onInsert={insert} onClose={onFoundTaken} />
    </StepLayout>
  );
}

// The card brings margins of its own.
const styles = StyleSheet.create({ wide: { marginHorizontal: -Spacing.lg } });
