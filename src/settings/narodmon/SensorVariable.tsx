/*
 * Shows one sensor variable as a row: its token, the sensor it comes from with the age of the
 * value, the value itself and a delete button. Renaming is left to the parent through `onRename`,
 * while deletion is confirmed and carried out here. The token built from the name is used in the
 * texts, the labels and the question, so they agree with what the user puts into a post.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import type { Variable } from '@/records/variables';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { showConfirm } from '@/ui/showConfirm';
import { FontFamily, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { toToken } from '@/variables/fillVariables';
import { useDeleteVariable } from '@/variables/variables';

type Props = { variable: Variable; onRename: () => void };

/** Where a name that is too long for its line goes on in the next one. */
const MAY_BREAK = '_\u200B';

/** A variable with its sensor and latest value; a press on the name renames it. */
export function SensorVariable({ variable, onRename }: Props) {
  // `source_config` describes the sensor, while `name` is what the user chose, so the two can
  // differ.
  const { id, name, value, source_config, updated_at } = variable;
  const { mutate: deleteVariable } = useDeleteVariable();
  const token = toToken(name);
  // `||` also passes over an empty name: with no `sensor_name` and the id 42 the row says "Sensor
  // 42".
  const sensor = String(source_config.sensor_name || `Sensor ${source_config.sensor_id}`);
  // `useNow` supplies the current time, against which the age is worked out. If `formatDate`
  // returns nothing, the next line leaves out the bullet as well.
  const age = formatDate(updated_at, 'sensor', useNow());
  const origin = age ? `${sensor}  •  ${age}` : sensor;

  // The deletion starts only after a yes. The message warns that places which use the variable
  // will show the bare token instead of a value.
  async function confirmAndDelete() {
    const question = {
      title: `Удалить ${token}?`,
      message: `В постах, которые ещё не вышли, в закрепе и на обложке вместо значения появится «${token}».`,
      yes: 'Удалить',
      isDestructive: true,
    };
    if (await showConfirm(question)) deleteVariable({ id, name });
  }

  // Break points are put only into the visible token: a zero-width space after each underscore
  // lets a long name wrap there. The accessibility labels use the plain token.
  return (
    <View style={styles.row}>
      <AppPress
        onPress={onRename}
        accessibilityLabel={`Переименовать ${token}, ${origin}`}
        style={styles.texts}
      >
        <View style={styles.name}>
          <AppText variant="row" style={styles.mono}>
            {token.replaceAll('_', MAY_BREAK)}
          </AppText>
          <AppIcon icon={Pencil} size="sm" tone="sub" />
        </View>
        <AppText variant="note" tone="sub">
          {origin}
        </AppText>
      </AppPress>
      <AppText tone="accent" numberOfLines={1} style={[styles.mono, styles.value]}>
        {value || '—'}
      </AppText>
      <IconButton
        icon={Trash}
        label={`Удалить ${token}`}
        tone="sub"
        onPress={() => void confirmAndDelete()}
      />
    </View>
  );
}

/**
 * Text may shrink below its natural width thanks to `flexShrink` and `minWidth: 0`, and the value
 * takes at most 35% of the row, so a long value cannot push the name or the button out.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
  },
  texts: { flex: 1, minHeight: 56, justifyContent: 'center', gap: 2, paddingVertical: Spacing.sm },
  name: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  mono: { fontFamily: FontFamily.mono, flexShrink: 1, minWidth: 0 },
  value: { maxWidth: '35%' },
});
