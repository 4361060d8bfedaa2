/*
 * Draws the link rules on top of a form that the parent owns. Nothing is stored here: a toggle,
 * typed text or an edited site list goes out through `change` as a partial update, and comes back
 * in `form` at the next render. Pressing the action row only reports its target through `onEdit`,
 * and the parent opens the sheet.
 */
import { StyleSheet, View } from 'react-native';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { ActionRow } from './ActionRow';
import type { GroupProps } from './editedAction';
import { ALLOWED_DOMAINS_MAX, addDomains } from './ruleLists';
import { WordChipsEditor } from './WordChipsEditor';

/**
 * Both kinds of link share `links_action`, so its row is disabled only while both toggles are off.
 * With sites off and internal links on, it can still be opened.
 */
export function LinksGroup({ form, change, onEdit }: GroupProps) {
  const { links_external, links_vk, allowed_domains, links_action, typedDomains } = form;
  return (
    <>
      <SectionLabel>Ссылки</SectionLabel>
      <AppGroup>
        <AppToggle
          title="Удалять ссылки на сайты"
          value={links_external}
          onValueChange={(links_external) => change({ links_external })}
        />
        <AppToggle
          title="Удалять ссылки внутри ВКонтакте"
          subtitle="Кроме ссылок на ваше сообщество"
          value={links_vk}
          onValueChange={(links_vk) => change({ links_vk })}
        />
        <View style={styles.block}>
          <AppText variant="row">Разрешённые сайты</AppText>
          <WordChipsEditor
            label="Разрешённые сайты"
            placeholder="Добавить сайт"
            hint="Ссылки на эти сайты не считаются нарушением. Например: gosuslugi.ru, rzd.ru"
            max={ALLOWED_DOMAINS_MAX}
            words={allowed_domains}
            typed={typedDomains}
            onType={(typedDomains) => change({ typedDomains })}
            onAdd={(text) => {
              // `domains` is the new list for the form. What remains tells the editor which text
              // was refused and how many duplicates there were, so that it can keep that text in
              // the field and explain it.
              const { domains, ...told } = addDomains(allowed_domains, text);
              change({ allowed_domains: domains });
              return told;
            }}
            onRemove={(site) =>
              change(({ allowed_domains }) => ({
                allowed_domains: allowed_domains.filter((each) => each !== site),
              }))
            }
          />
        </View>
        <ActionRow
          rule="ссылки"
          action={links_action}
          disabled={!links_external && !links_vk}
          onPress={() => onEdit('links_action')}
        />
      </AppGroup>
    </>
  );
}

const styles = StyleSheet.create({ block: { gap: Spacing.sm, padding: Spacing.lg } });
