/*
 * Edits two fields of the settings form, the community and the period for the comments screen.
 * Both choices go through `setField` and wait in the form until it is saved. Apart from that, a
 * new `request` brings the section into view with the scroll function that the page provides by
 * context.
 */
import { use, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { findCommunity } from '@/core/community/communityIds';
import { describeNamesake } from '@/core/community/communityNames';
import { communityName } from '@/records/settings/communityName';
import { Labelled } from '@/ui/form/Labelled';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { type FieldView, SettingsFieldScrollContext } from '@/ui/settings/useFieldScroll';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import type { SettingsRequest } from '../SettingsPage';

/**
 * The values are numbers of days. A form value outside this list, such as 5, has no chip of its
 * own.
 */
const COMMENTS_DAYS_OPTIONS = [
  { label: '1 день', value: 1 },
  { label: '2 дня', value: 2 },
  { label: '3 дня', value: 3 },
  { label: 'Неделя', value: 7 },
];

/**
 * Which comments the screen «Комментарии» shows: of which community and how recent. Each `request` scrolls the page here.
 */
export function CommentsPageSection({ request }: { request: SettingsRequest | undefined }) {
  const { form, setField } = useSettingsForm();
  const scrollToField = use(SettingsFieldScrollContext);
  const section = useRef<FieldView>(null);
  // As an effect event it uses the latest `scrollToField` without being a dependency, so a new
  // function from the context doesn't scroll the page by itself.
  const scrollHere = useEffectEvent(() => section.current && scrollToField(section.current));
  // Runs by the identity of `request`: a new object scrolls again even with equal contents, while
  // a render with the same object leaves the user's scroll position alone.
  useEffect(() => {
    if (request) scrollHere();
  }, [request]);
  const names = form.groups.map(communityName);
  // `collapsable={false}` keeps Android from flattening the outer view away, as the ref needs a
  // real native view to scroll to.
  return (
    <View ref={section} collapsable={false}>
      <SectionLabel>Экран «Комментарии»</SectionLabel>
      <AppText variant="note" tone="sub" style={styles.hint}>
        Какое сообщество и за сколько дней показывать на экране комментариев. Применится после
        «Сохранить»
      </AppText>
      <SettingsCard>
        <Labelled label="Сообщество">
          <ChipChoice
            options={[
              { value: null, label: 'Авто' },
              ...form.groups.map((group) => {
                const name = communityName(group);
                const id = describeNamesake(group.group_id, name, names);
                // The value is the id as the group in the form spells it. `chosen` is brought to
                // that spelling through `findCommunity` and falls back to the stored id when no
                // group is found, so a stored null marks «Авто».
                return { value: group.group_id, label: id ? `${name}, ${id}` : name };
              }),
            ]}
            chosen={
              findCommunity(form.groups, form.commentsGroupId)?.group_id ?? form.commentsGroupId
            }
            onChoose={(id) => setField('commentsGroupId', id)}
          />
        </Labelled>
        <Labelled label="Период">
          <ChipChoice
            options={COMMENTS_DAYS_OPTIONS}
            chosen={form.commentsDays}
            onChoose={(days) => setField('commentsDays', days)}
          />
        </Labelled>
      </SettingsCard>
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
});
