import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { TimerRow } from '@/post/options/TimerRow';
import { toDatePart, toTimePart } from '@/ui/format/scheduleDates';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

/** When the post goes out, or went out. */
export function ItemTimer({ editor }: { editor: PostEditor }) {
  const { draft, item, env, canWrite } = editor;
  const api = useGarageApi();
  const timer = useStore(draft.store, (fields) => fields.timer);
  if (!canWrite) {
    const { scheduled_at: moment } = item;
    return moment ? (
      <>
        <Row label="Дата" value={toDatePart(moment)} />
        <Row label="Время" value={toTimePart(moment)} />
      </>
    ) : null;
  }

  return (
    <TimerRow
      timer={timer}
      isStored={item.scheduled_at !== null}
      onChange={(change) => draft.change({ timer: { ...timer, ...change } })}
      neighbors={{ api, groupId: env.groupId, excludeId: item.id }}
    />
  );
}

function Row({ label, value }: { label: string; value: string }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.row, { borderBottomColor: colors.sep }]}>
      <AppText tone="sub">{label}</AppText>
      <AppText>{value}</AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing.md,
    minHeight: 44,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
