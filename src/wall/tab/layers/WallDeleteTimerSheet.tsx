import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { MomentFields } from '@/post/options/MomentFields';
import { serviceNow } from '@/records/serviceClock';
import { FormSheet } from '@/ui/form/FormSheet';
import { formatDate } from '@/ui/format/formatDate';
import { defaultFutureLocal, toLocalTime } from '@/ui/format/scheduleDates';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';

type Props = {
  post: CommunityPost | null;
  timer: WallDeleteTimer | undefined;
  onSchedule: (
    post: CommunityPost,
    deleteAt: string,
    timer: WallDeleteTimer | undefined,
  ) => Promise<unknown>;
  onClose: () => void;
};

/** Sets the time at which the server deletes a post. */
export function WallDeleteTimerSheet({ post, timer, onSchedule, onClose }: Props) {
  const now = useNow();
  const subject = post && `${getPostKey(post)} ${timer?.delete_at}`;
  const [choice, setChoice] = useState({ subject, ...toFields(timer, now) });
  // Reset only for another post or timer, so that reopening the sheet keeps what was chosen.
  if (subject && choice.subject !== subject) setChoice({ subject, ...toFields(timer, now) });
  // A time that has passed while the sheet was closed is of no use.
  const isPast = new Date(`${choice.dateStr}T${choice.timeStr}`) <= now;
  if (!post && choice.subject && isPast) setChoice({ ...choice, subject: null });

  async function submit(chosen: CommunityPost) {
    const moment = new Date(`${choice.dateStr}T${choice.timeStr}`);
    if (Number.isNaN(moment.getTime())) {
      toast.error('Некорректные дата или время');
      return false;
    }
    if (moment.getTime() <= serviceNow()) {
      toast.error('Время удаления должно быть в будущем');
      return false;
    }
    return onSchedule(chosen, moment.toISOString(), timer);
  }

  return (
    <FormSheet
      value={post}
      title={() => 'Удалить по таймеру'}
      submit={timer ? 'Сохранить' : 'Поставить'}
      isDestructive
      canCancel
      snapPoints={['90%']}
      onSubmit={submit}
      onClose={onClose}
    >
      {(shown, isBusy) => (
        <>
          <AppText variant="note" tone="sub">
            {`wall${getPostKey(shown)}`}
          </AppText>
          <AppText tone="sub" style={styles.about}>
            {`В указанное время сервер удалит только эту запись: wall${getPostKey(shown)}. Другие записи не затрагиваются.`}
          </AppText>
          {timer && (
            <AppText weight="semibold">{`Сейчас стоит: ${formatDate(timer.delete_at, 'dd.MM.yyyy в HH:mm', now)}`}</AppText>
          )}
          <View pointerEvents={isBusy ? 'none' : 'auto'} style={styles.moment}>
            <AppText variant="note" tone="sub">
              Дата и время удаления
            </AppText>
            <MomentFields {...choice} onChange={(change) => setChoice({ ...choice, ...change })} />
          </View>
        </>
      )}
    </FormSheet>
  );
}

const toFields = (timer: WallDeleteTimer | undefined, now: Date) =>
  timer ? toLocalTime(timer.delete_at) : defaultFutureLocal(now);

const styles = StyleSheet.create({
  about: { lineHeight: 20 },
  moment: { gap: Spacing.sm },
});
