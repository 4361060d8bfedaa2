/*
 * Lets the user pick communities with chips, where an empty choice stands for all of them. The
 * parent holds the choice, and each press reports a whole new list through `onChange`. Removing
 * the last community would silently widen the forwarding to all, so that step asks first.
 */
import { StyleSheet, View } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { describeNamesake } from '@/core/community/communityNames';
import type { GroupEntry } from '@/records/settings/settings';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';

type Props = {
  groups: readonly GroupEntry[];
  /** Empty means all communities. */
  chosen: readonly string[];
  /**
   * Receives the full new list, not the one id that changed.
   */
  onChange: (chosen: readonly string[]) => void;
};

/** Chooses the communities whose posts are forwarded to the chat. */
export function ForwardedGroups({ groups, chosen, onChange }: Props) {
  const askFirst = useConfirm();
  // With fewer than two communities there is nothing to choose between. The hook above must stay
  // before this return, as React needs the same hooks on each render.
  if (groups.length < 2) return null;
  const names = groups.map(({ display_name }) => display_name);

  function toggle(id: string) {
    // Drops communities that are no longer connected: they have no chip to deselect them with.
    const present = chosen.flatMap((other) => findCommunity(groups, other)?.group_id ?? []);
    // A new id goes at the end. If A and a disconnected B were chosen, pressing C gives A, C.
    if (!present.includes(id)) return onChange([...present, id]);
    const left = present.filter((other) => other !== id);
    // From A, B a press on A leaves B and is reported at once. A further press on B leaves
    // nothing, and only then does the question come; without a yes the choice stays as it was.
    if (left.length > 0) return onChange(left);
    askFirst(
      {
        title: 'Пересылать посты всех сообществ?',
        message:
          'Если не выбрать ни одного сообщества, в чат уходят посты всех. Чтобы не пересылать ничего, выключите пересылку.',
        yes: 'Пересылать все',
      },
      () => onChange([]),
    );
  }

  // The chip for all empties the list without asking, since its label already says what happens,
  // and does nothing when the list is empty. Stored ids are matched through `findCommunity`, as in
  // `toggle`, so a chip's look and its press agree.
  return (
    <SettingsCard>
      <AppText variant="row">Группы для пересылки</AppText>
      <View style={styles.chips}>
        <AppChip
          label="Все"
          role="checkbox"
          active={chosen.length === 0}
          onPress={() => chosen.length > 0 && onChange([])}
        />
        {groups.map(({ group_id, display_name }) => (
          <AppChip
            key={group_id}
            role="checkbox"
            label={[display_name, describeNamesake(group_id, display_name, names)]
              .filter(Boolean)
              .join(', ')}
            active={chosen.some((id) => findCommunity(groups, id)?.group_id === group_id)}
            onPress={() => toggle(group_id)}
          />
        ))}
      </View>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
