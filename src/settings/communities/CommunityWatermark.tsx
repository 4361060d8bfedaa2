/*
 * Edits the watermark of one community: a switch and, while it is on, the text, two colours and a
 * second switch. The component keeps no state. What it shows comes from `group`, and a change goes
 * through `change` into the shared form, which hands the new group back on the next render.
 * Switching the watermark off only hides the other fields; their values stay in the form.
 */
import { StyleSheet, View } from 'react-native';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { ColorChoice } from '@/ui/form/ColorChoice';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';

const WM_BG_PRESETS = [
  { value: '#000000', name: 'чёрный' },
  { value: '#FFFFFF', name: 'белый' },
  { value: '#333333', name: 'серый' },
  { value: '#1A1A2E', name: 'тёмно-синий' },
  { value: '#2C3E50', name: 'сине-серый' },
];
const WM_TEXT_PRESETS = [
  { value: '#FFFFFF', name: 'белый' },
  { value: '#000000', name: 'чёрный' },
  { value: '#AAAAAA', name: 'серый' },
];

/** The strip with a text that the service lays over the community's photos. */
export function CommunityWatermark({ group }: { group: GroupDraft }) {
  const { updateGroup } = useSettingsForm();
  // Needs only the fields that change: `updateGroup` spreads them over the group it finds by this
  // id, so the others keep their values.
  const change = (part: Partial<GroupDraft>) => updateGroup(group.group_id, part);
  // A text of nothing but spaces is kept as null, and null is shown as '' so that the placeholder
  // with the community's name appears. Any other text is stored untrimmed: 'Мой ' keeps its last
  // space, otherwise nobody could type a second word after it.
  return (
    <>
      <SectionLabel>Водяной знак</SectionLabel>
      <AppGroup>
        <AppToggle
          title="Водяной знак"
          value={group.watermark_enabled}
          onValueChange={(watermark_enabled) => change({ watermark_enabled })}
        />
        {group.watermark_enabled && (
          <View style={styles.fields}>
            <LabelledField
              label="Текст (по умолчанию — название сообщества)"
              placeholder={group.display_name}
              max={100}
              value={group.watermark_text ?? ''}
              onChangeText={(text) => change({ watermark_text: text.trim() ? text : null })}
            />
            <ColorChoice
              label="Фон тесьмы"
              colors={WM_BG_PRESETS}
              chosen={group.watermark_bg_color}
              onChoose={(watermark_bg_color) => change({ watermark_bg_color })}
            />
            <ColorChoice
              label="Цвет текста"
              colors={WM_TEXT_PRESETS}
              chosen={group.watermark_text_color}
              onChoose={(watermark_text_color) => change({ watermark_text_color })}
            />
          </View>
        )}
        {group.watermark_enabled && (
          <AppToggle
            title="Детекция дублей"
            subtitle="Убирает старую полоску перед наложением новой"
            value={group.watermark_dedup}
            onValueChange={(watermark_dedup) => change({ watermark_dedup })}
          />
        )}
      </AppGroup>
    </>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
});
