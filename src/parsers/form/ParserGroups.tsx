/*
 * Draws the choice of publication groups in a parser's form in one of three shapes: a placeholder
 * when there is nothing to choose from, a single choice for an ordinary parser, and checkboxes for
 * an event listing. Stored ids are first mapped onto the ids of the connected groups, and both
 * choices compare against that mapped list. No choice is kept here: a press hands a whole new list
 * to onChange, and the marks move only when the parent passes a new chosen.
 */
import { StyleSheet, View } from 'react-native';
import { isSameCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { toggleItem } from '@/core/toggleItem';
import type { Parser } from '@/records/parsers';
import { AppCheckbox } from '@/ui/kit/AppCheckbox';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { NoGroups } from './NoGroups';
import { GroupsHeading, PublicationGroup } from './PublicationGroup';

type Props = {
  parser: Parser;
  groups: readonly { id: string; name: string }[];
  chosen: readonly string[];
  onChange: (chosen: string[]) => void;
};

/** The community that a parser publishes to. A parser of an event listing (`is_snapshot`) can have several. */
export function ParserGroups({ parser, groups, chosen: stored, onChange }: Props) {
  // A stored id can differ from the group's own id and still mean the same community. The group's
  // form wins, so that the plain === and includes below match; an id without a match stays as it
  // is and lands in unavailable.
  const chosen = stored.map(
    (id) => groups.find((group) => isSameCommunity(group.id, id))?.id ?? id,
  );
  // An empty list before the settings have arrived doesn't mean that nothing was chosen, so the
  // text about it waits for this.
  const isLoaded = useSettings({ snapshot: true }).data !== undefined;
  const unavailable = chosen.filter((id) => !groups.some((group) => group.id === id));
  // Lost groups count as rows just for an event listing, where they can be unticked. The single
  // choice lists connected groups alone, so with groups empty it would have nothing to show.
  const hasRows = groups.length > 0 || (parser.is_snapshot && unavailable.length > 0);
  if (!isLoaded || !hasRows) {
    return (
      <View style={styles.fields}>
        {isLoaded && parser.is_snapshot && <AppText tone="sub">{NONE_CHOSEN}</AppText>}
        <NoGroups />
      </View>
    );
  }
  if (!parser.is_snapshot) {
    return (
      <>
        {parser.default_groups.length > 1 && (
          <AppText tone="warn" style={styles.note}>
            Раньше было выбрано несколько групп — публикуется только в первую. Выберите одну
          </AppText>
        )}
        <PublicationGroup
          groups={groups}
          selectedId={chosen[0]}
          onSelect={(id) => onChange([id])}
        />
      </>
    );
  }
  // Starts from the mapped ids, so the list passed on carries the connected groups' own ids too.
  const toggle = (id: string) => onChange(toggleItem(chosen, id));
  return (
    <>
      {chosen.length === 0 && (
        <AppText tone="sub" style={styles.note}>
          {NONE_CHOSEN}
        </AppText>
      )}
      <GroupsHeading text="Группы публикации — можно несколько, в каждую уйдёт отдельный пост" />
      <AppGroup>
        {[...groups, ...unavailable.map((id) => ({ id, name: UNAVAILABLE }))].map(
          ({ id, name }) => (
            <AppCheckbox
              key={id}
              label={name}
              subtitle={id}
              checked={chosen.includes(id)}
              onToggle={() => toggle(id)}
            />
          ),
        )}
      </AppGroup>
    </>
  );
}

const NONE_CHOSEN = 'Не выбрано — публикуется в активную группу';
const UNAVAILABLE = 'Недоступная группа — снимите выбор';

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  note: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
});
