import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { type LeaveQuestion, useLeaveQuestion } from '@/navigation/leaveQuestion';
import type { Settings } from '@/records/settings/settings';
import type { VkEditorGroup } from '@/records/vk/vkConnect';
import { askToDiscard } from '@/ui/form/useLeaveGuard';
import { pluralize } from '@/ui/format/formatNumber';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { Radius, Spacing } from '@/ui/tokens';
import { type StepFrame, StepLayout } from '../StepLayout';
import { useCommunityStep } from './useCommunityStep';

const LEAD =
  'Отметьте сообщества, в которых хотите публиковать через Razude. В списке — сообщества, где у вашей страницы есть права редактора или администратора. Уже подключённые отмечены: их выбирать повторно не нужно, можно нажать «Далее».';
const EMPTY_TEXT =
  'ВКонтакте не нашёл сообществ, где вы редактор или администратор. Попросите владельца сообщества выдать вам роль «Редактор» в настройках сообщества, затем вернитесь сюда. Если вы владелец, а список пуст — нажмите «Обновить список».';

type Props = {
  frame: StepFrame;
  onSaved: (settings: Settings) => void;
  onConfirmed: () => Promise<void>;
  onSkip: () => void;
  onBusy: (busy: boolean) => void;
};

/** Chooses the communities to publish to. */
export function StepCommunity({ frame, onSkip, ...callbacks }: Props) {
  const step = useCommunityStep(callbacks);
  const { list, groups, chosenCount, saving } = step;
  const [isManual, setIsManual] = useState(false);
  const load = () => void list.refetch();
  const isEmpty = list.isSuccess && groups.length === 0;

  const question: LeaveQuestion = (leave) =>
    Boolean(step.link || step.name) &&
    askToDiscard(leave, { message: 'Введённое сообщество не подключено. Выйти?' });
  useLeaveQuestion(question);
  const asking = (leave?: () => void) => leave && (() => void (question(leave) || leave()));

  return (
    <StepLayout
      {...frame}
      onBack={asking(frame.onBack)}
      onSkipAll={asking(frame.onSkipAll)}
      next={{
        title: chosenCount
          ? `Подключить выбранные\u00A0(${chosenCount}) и\u00A0продолжить`
          : 'Далее',
        loading: saving,
        disabled: !step.canSave,
        onPress: step.save,
      }}
    >
      {!isEmpty && <AppText>{LEAD}</AppText>}
      {list.isPending && (
        <View style={styles.wide}>
          <SettingsSkeleton />
        </View>
      )}
      {list.isError && <ErrorBanner message={extractErrorMessage(list.error)} onRetry={load} />}
      {isEmpty && (
        <AppCard outline="border">
          <AppText>{EMPTY_TEXT}</AppText>
          <AppButton
            title="Обновить список"
            variant="secondary"
            loading={list.isFetching}
            onPress={load}
          />
          <AppButton title="Пока без сообщества" variant="secondary" onPress={onSkip} />
        </AppCard>
      )}
      {groups.length > 0 && (
        <View>
          {groups.map((group) => (
            <CommunityCheckRow
              key={group.id}
              group={group}
              disabled={saving}
              onToggle={() => step.toggle(group.id)}
            />
          ))}
        </View>
      )}
      {isManual ? (
        <View style={styles.fields}>
          <AppInput
            placeholder="Ссылка на сообщество или его ID"
            value={step.link}
            onChangeText={step.setLink}
            editable={!saving}
          />
          <AppInput
            placeholder="Название"
            maxLength={255}
            autoCapitalize="sentences"
            value={step.name}
            onChangeText={step.setName}
            editable={!saving}
          />
        </View>
      ) : (
        <AppLink
          title="Сообщества нет в списке? Ввести ссылку вручную"
          onPress={() => setIsManual(true)}
        />
      )}
      {step.problem && (
        <AppText tone="err" accessibilityRole="alert">
          {step.problem}
        </AppText>
      )}
    </StepLayout>
  );
}

type CommunityCheckRowProps = {
  group: VkEditorGroup & { checked: boolean };
  disabled: boolean;
  onToggle: () => void;
};

function CommunityCheckRow({ group, disabled, onToggle }: CommunityCheckRowProps) {
  const { name, photo_100, members_count, connected, checked } = group;
  const note = connected
    ? 'уже подключено'
    : pluralize(members_count, 'подписчик', 'подписчика', 'подписчиков');
  return (
    <AppPress
      accessibilityRole="checkbox"
      accessibilityLabel={`${name}, ${note}`}
      aria-checked={checked}
      haptic="selection"
      disabled={connected || disabled}
      onPress={onToggle}
      style={styles.row}
    >
      <CheckMark checked={checked} />
      <View style={styles.texts}>
        <AppText variant="row">{name}</AppText>
        <AppText variant="note" tone="sub">
          {note}
        </AppText>
      </View>
      {photo_100 ? <Image source={photo_100} contentFit="cover" style={styles.avatar} /> : null}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.sm },
  // The placeholder has margins of its own.
  wide: { marginHorizontal: -Spacing.lg },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingVertical: Spacing.md,
  },
  texts: { flex: 1, gap: 2 },
  avatar: { width: 40, height: 40, borderRadius: Radius.full },
});
