/*
 * Draws the connected groups as a radio list in which a press reports the row's id, and provides
 * the small heading that the checkbox variant in ParserGroups uses too. The selection belongs to
 * the parent: a row is marked when its id is strictly equal to selectedId.
 */
import { StyleSheet, View } from 'react-native';
import { describeNamesake } from '@/core/community/communityNames';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  groups: readonly { id: string; name: string }[];
  /**
   * With null, undefined or an id that isn't among groups, no row is marked.
   */
  selectedId: string | null | undefined;
  onSelect: (id: string) => void;
};

/** The choice of the one community that a parser publishes to. */
export function PublicationGroup({ groups, selectedId, onSelect }: Props) {
  // Each row's subtitle is worked out from its own name and the names of the whole list, so these
  // are collected once before the rows are drawn.
  const names = groups.map(({ name }) => name);
  return (
    <View accessibilityRole="radiogroup">
      <GroupsHeading text="Группа публикации — выберите одну" />
      <AppGroup>
        {groups.map(({ id, name }) => (
          <AppRow
            key={id}
            title={name}
            titleLines={2}
            subtitle={describeNamesake(id, name, names)}
            left={<AppAvatar name={name} size={32} />}
            isChosen={id === selectedId}
            onPress={() => onSelect(id)}
          />
        ))}
      </AppGroup>
    </View>
  );
}

export const GroupsHeading = ({ text }: { text: string }) => (
  <AppText
    variant="note"
    weight="medium"
    tone="sub"
    accessibilityRole="header"
    style={styles.heading}
  >
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  heading: { marginTop: Spacing.sm, marginBottom: Spacing.sm, marginHorizontal: Spacing.lg },
});
