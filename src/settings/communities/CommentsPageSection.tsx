import { StyleSheet, View } from 'react-native';
import { communityName } from '@/records/settings/communityName';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { COMMENTS_DAYS_OPTIONS } from '../options';

/** What the page with recent comments shows. */
export function CommentsPageSection() {
  const { colors } = useAppTheme();
  const { form, setField } = useSettingsForm();
  return (
    <>
      <SectionLabel>Экран «Комментарии»</SectionLabel>
      <AppText variant="note" tone="sub" style={styles.hint}>
        Какое сообщество и за сколько дней показывать на экране комментариев. Применится после
        «Сохранить»
      </AppText>
      <View style={[settingsStyles.card, styles.card, { backgroundColor: colors.g1 }]}>
        <AppText variant="note" weight="medium" tone="sub">
          Сообщество
        </AppText>
        <View style={settingsStyles.chipRowInCard}>
          <AppChip
            label="Авто"
            active={form.commentsGroupId === null}
            onPress={() => setField('commentsGroupId', null)}
          />
          {form.groups.map((group) => (
            <AppChip
              key={group.group_id}
              label={communityName(group)}
              active={form.commentsGroupId === group.group_id}
              onPress={() => setField('commentsGroupId', group.group_id)}
            />
          ))}
        </View>
        <AppText variant="note" weight="medium" tone="sub">
          Период
        </AppText>
        <View style={settingsStyles.chipRowInCard}>
          {COMMENTS_DAYS_OPTIONS.map(({ label, value }) => (
            <AppChip
              key={value}
              label={label}
              active={form.commentsDays === value}
              onPress={() => setField('commentsDays', value)}
            />
          ))}
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  card: { gap: Spacing.sm },
});
