/*
 * Runs the key step: it joins the list of communities, the texts typed for them and a key shared
 * from another app. Tapping a row opens the key sheet for it, while a shared key whose community
 * is listed is offered in a sheet of its own and then submitted like a typed one. Requests go
 * through `useCommunityKeyActions`, whose single `error` shows in the key sheet if that is open
 * and on the page otherwise. Leaving with an unsaved key asks first.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { normalizeGroupId } from '@/core/community/communityIds';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import { type LeaveQuestion, useLeaveQuestion } from '@/navigation/leaveQuestion';
import { askToDiscard } from '@/ui/form/useLeaveGuard';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { FontFamily, Spacing } from '@/ui/tokens';
import { type StepFrame, StepLayout } from '../StepLayout';
import { CommunityKeySheet } from './CommunityKeySheet';
import { CommunityKeyStatus } from './CommunityKeyStatus';
import { LEAD, ONE_LINE } from './communityKeyTexts';
import { maskKey } from './maskKey';
import { useCommunityKeyActions } from './useCommunityKeyActions';
import { useCommunityKeyRows } from './useCommunityKeyRows';

type Props = {
  frame: StepFrame;
  /** Only this community is listed. */
  onlyGroupId?: string;
  /** A key shared from another app. */
  sharedKey: VkKeyMatch | null;
  /**
   * Called on insert and on dismissal alike. The parent must clear `sharedKey` in response,
   * because no key sheet opens while it is set.
   */
  onSharedKeyHandled: () => void;
  /** Opens the community step; the shared key is offered again afterwards. */
  onAddCommunity: () => void;
  /**
   * Runs from the main button whether the step is finished or skipped.
   */
  onDone: () => void;
  onBusy: (busy: boolean) => void;
};

/** The wizard's key step: lists the communities, and for each its key can be created, inserted or declined. */
export function StepCommunityKey({
  frame,
  onlyGroupId,
  sharedKey,
  onSharedKeyHandled,
  onAddCommunity,
  onDone,
  onBusy,
}: Props) {
  // Without `onlyGroupId` this stays falsy, and the whole list is shown.
  const only = onlyGroupId && normalizeGroupId(onlyGroupId);
  const { rows: all, lookup } = useCommunityKeyRows(sharedKey?.groupId ?? only);
  const [openId, setOpenId] = useState<string | null>(null);
  // Texts by row id. They outlive the sheet, so closing it or opening another community loses
  // nothing.
  const [typed, setTyped] = useState<Record<string, string>>({});
  // A key that waits for a retry stays in reach when that of another community is shared.
  const rows = only
    ? all?.filter(({ id, number }) => [id, number].includes(only) || typed[id])
    : all;
  const actions = useCommunityKeyActions({ onBusy, onSaved: () => setOpenId(null) });
  const { busy, error, running } = actions;
  // Also empty while the rows are loading, which is why `isDone` tests `rows` as well.
  const pending = rows?.filter(({ hasKey, skipped }) => !hasKey && !skipped) ?? [];
  // The number is tested first because it can be missing: without a shared key, an undefined
  // number would otherwise equal the undefined group id and pick a wrong row.
  const target = rows?.find(({ number }) => number && number === sharedKey?.groupId);
  // Waits for the rows, so the warning doesn't flash up during loading.
  const isCommunityMissing = Boolean(sharedKey && rows && !target);
  // One community of unknown number is enough for doubt, as it may be the very one the key is for.
  // It looks at `all`, since the filtered rows could hide it.
  const isUncertain = all?.some(({ number }) => !number);
  // With three rows, one with a key, one declined and one open, `pending` has one entry and the
  // step isn't done. An empty list counts as done unless a shared key lacks its community.
  const isDone = rows && pending.length === 0 && !isCommunityMissing;
  // A shared key is offered first; the sheet that was open returns afterwards.
  const open = (!sharedKey && rows?.find(({ id }) => id === openId)) || null;

  // A truthy result means the dialog now decides about leaving; a falsy one lets the caller leave
  // at once. Only pending rows count, so text left behind for a community that has its key or was
  // declined raises no question.
  const question: LeaveQuestion = (leave) => {
    function discard() {
      // The page is still there while it moves out, and must not ask again.
      setTyped({});
      leave();
    }
    return (
      pending.some(({ id }) => typed[id]) &&
      askToDiscard(discard, { message: 'Введённый ключ не сохранён. Выйти?' })
    );
  };
  useLeaveQuestion(question);
  // Wraps a button's handler: with nothing typed it runs immediately, otherwise it is left to
  // `discard`.
  const asking = (leave: () => void) => () => void (question(leave) || leave());

  // Clearing the shared key comes first, since it keeps every key sheet shut. `target` still holds
  // the row from the render in which the user tapped, so the clearing doesn't lose it.
  async function insert({ key }: VkKeyMatch) {
    onSharedKeyHandled();
    setOpenId(null);
    // Satisfies the type; the offer is shown only when there is a target.
    if (!target) return;
    // If the check fails, the key waits in its field for a retry.
    setTyped({ ...typed, [target.id]: key });
    // `submit` gives true once the check has passed, without waiting for the confirmation. Only a
    // failed check reopens the field, with the error beside it.
    if (!(await actions.submit(target, key))) setOpenId(target.id);
  }

  return (
    <StepLayout
      {...frame}
      onBack={frame.onBack && asking(frame.onBack)}
      // The main button already offers to skip.
      onSkipAll={undefined}
      next={{
        title: isDone ? 'Готово' : 'Пропустить пока',
        variant: isDone ? 'primary' : 'secondary',
        onPress: asking(onDone),
      }}
      isNextBelow={!isDone}
      hint={pending.length > 0 ? 'Напомним карточкой на главном экране' : undefined}
    >
      <AppText>{LEAD}</AppText>
      <AppText tone="sub">{ONE_LINE}</AppText>
      {isCommunityMissing && (
        <AppCard outline="warn">
          <AppText accessibilityRole="alert">
            {isUncertain
              ? `Не удалось узнать у ВКонтакте, подключено ли уже сообщество с номером ${sharedKey?.groupId}.`
              : `Сообщество с номером ${sharedKey?.groupId} не подключено в Razude. Сначала добавьте его на шаге «Сообщество».`}
          </AppText>
          {isUncertain && lookup.retry && (
            <AppButton title="Повторить" loading={lookup.isFetching} onPress={lookup.retry} />
          )}
          <AppButton
            title="Добавить сообщество"
            variant={isUncertain ? 'secondary' : 'primary'}
            onPress={onAddCommunity}
          />
        </AppCard>
      )}
      {!rows && (
        <View style={styles.wide}>
          <SettingsSkeleton />
        </View>
      )}
      {rows && rows.length > 0 && (
        <View style={styles.wide}>
          <AppGroup>
            {rows.map((row) => (
              <CommunityKeyStatus
                key={row.id}
                row={row}
                request={running?.id === row.id ? running.request : null}
                disabled={busy}
                onGetKey={() => {
                  // The error is shared by all rows, so one left from another community would show
                  // up in this sheet.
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
      <KeyFoundSheet
        match={target ? sharedKey : null}
        onInsert={(match) => void insert(match)}
        onClose={onSharedKeyHandled}
      />
    </StepLayout>
  );
}

/**
 * `match` is null without a shared key and also when its community isn't among the rows. In the
 * latter case the warning card takes over once the list has loaded.
 */
type KeyFoundSheetProps = {
  match: VkKeyMatch | null;
  onInsert: (match: VkKeyMatch) => void;
  onClose: () => void;
};

/** Offers to insert a community key that was shared from another app. */
function KeyFoundSheet({ match, onInsert, onClose }: KeyFoundSheetProps) {
  // Dismissing the offer drops the shared key through `onClose`, after which a sheet that was open
  // before comes back.
  return (
    <ValueSheet value={match} onClose={onClose}>
      {(found) => (
        <View style={styles.offer}>
          <AppText variant="heading" accessibilityRole="header">
            Вы скопировали ключ сообщества
          </AppText>
          <AppText variant="row" style={styles.key}>
            {maskKey(found.key)}
          </AppText>
          <AppText>Вставить его в Razude? Ключ проверится перед сохранением.</AppText>
          <AppButton title="Вставить" onPress={() => onInsert(found)} />
          <AppButton title="Не сейчас" variant="secondary" onPress={onClose} />
        </View>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  // The group of rows and its placeholder have margins of their own.
  wide: { marginHorizontal: -Spacing.lg },
  offer: { gap: Spacing.md },
  key: { fontFamily: FontFamily.mono },
});
