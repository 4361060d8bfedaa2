import Link from 'lucide-react-native/icons/link';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { STORY_LINK_TEXTS } from '@/records/posts/storyTexts';
import { Labelled } from '@/ui/form/Labelled';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { Spacing } from '@/ui/tokens';
import { linkProblem, type StoryDraft } from './storyDraft';
import { linkTextLabel } from './storyText';

type Props = {
  draft: StoryDraft;
  onChange: (changes: Partial<StoryDraft>) => void;
  /** Whether VK allows link buttons for this community. */
  supported: boolean;
  /** The button always exists and leads to the post. */
  isFixed: boolean;
};

/** The link button of a story: on or off, its text and its address. */
export function StoryLinkFields({ draft, onChange, supported, isFixed }: Props) {
  const [isPicking, setIsPicking] = useState(false);
  const { story_link_text: text, story_link_url: address } = draft;
  if (!supported) {
    return (
      <View style={styles.notice}>
        <AppIcon icon={Link} />
        <AppText tone="sub" style={styles.noticeText}>
          Для этого сообщества VK не принимает кнопки-ссылки
        </AppText>
        <HelpBeacon topic="story_link" />
      </View>
    );
  }
  const isOn = isFixed || draft.story_link_enabled;
  const problem = isFixed ? null : linkProblem(draft);
  return (
    <View style={styles.fields}>
      <View style={styles.group}>
        <AppGroup>
          {!isFixed && (
            <AppToggle
              title="Кнопка-ссылка"
              topic="story_link"
              value={draft.story_link_enabled}
              onValueChange={(story_link_enabled) => onChange({ story_link_enabled })}
            />
          )}
          {isOn && (
            <AppRow
              title="Подпись"
              topic={isFixed ? 'story_link' : undefined}
              accessibilityLabel={`Подпись: ${linkTextLabel(text)}`}
              right={<AppText tone="accent">{linkTextLabel(text)}</AppText>}
              onPress={() => setIsPicking(true)}
            />
          )}
          {isFixed && <AppRow title="Адрес" right={<AppText tone="sub">Ссылка на пост</AppText>} />}
        </AppGroup>
      </View>
      {isOn && !isFixed && (
        <Labelled label="Адрес" gap={Spacing.xs}>
          <AppInput
            value={address ?? ''}
            onChangeText={(typed) => onChange({ story_link_url: sanitizeText(typed) })}
            placeholder="Страница сообщества"
            accessibilityLabel="Адрес"
            keyboardType="url"
          />
          {problem && (
            <AppText variant="note" tone="err" accessibilityLiveRegion="polite">
              {problem}
            </AppText>
          )}
        </Labelled>
      )}
      <MenuSheet
        value={isPicking || undefined}
        onClose={() => setIsPicking(false)}
        snapPoints={['60%']}
        enableDynamicSizing={false}
        title={() => 'Подпись кнопки'}
        actions={() =>
          STORY_LINK_TEXTS.map(({ key, label }) => ({
            label,
            isChosen: key === text,
            onPress: () => onChange({ story_link_text: key }),
          }))
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 48 },
  noticeText: { flex: 1 },
  fields: { gap: Spacing.sm },
  // `AppGroup` has a margin of its own, so the screen's padding is undone.
  group: { marginHorizontal: -Spacing.lg },
});
