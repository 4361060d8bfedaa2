import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { useStore } from 'zustand';
import type { Position } from '@/platform/position';
import { confirmAdminSignature } from '@/post/options/confirmAdminSignature';
import { PositionRow } from '@/post/options/PositionRow';
import { WatermarkRow } from '@/post/options/WatermarkRow';
import { StoryOptions } from '@/post/story/StoryOptions';
import type { GarageUpdate } from '@/records/posts/garage';
import { AppChip } from '@/ui/kit/AppChip';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { toast } from '@/ui/toast';
import { Spacing } from '@/ui/tokens';
import { CopyrightOption } from './CopyrightOption';
import { OwnCommentOption } from './OwnCommentOption';
import { optionsInForce } from './optionsInForce';
import type { ItemStory } from './useItemStory';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; story: ItemStory };

/** The options of a post; each is saved as soon as it is changed. */
export function MoreOptions({ editor, story }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const inForce = optionsInForce(editor.item);
  return (
    <View>
      <AppPress onPress={() => setIsOpen(!isOpen)} aria-expanded={isOpen} style={styles.toggle}>
        <AppText variant="row">Дополнительно</AppText>
        <View style={isOpen && styles.turned}>
          <AppIcon icon={ChevronDown} />
        </View>
      </AppPress>
      {!isOpen && inForce !== '' && (
        <AppText variant="note" tone="sub" style={styles.inForce}>
          {inForce}
        </AppText>
      )}
      {isOpen && <Options editor={editor} story={story} />}
    </View>
  );
}

function Options({ editor, story }: Props) {
  const { session, item, isTeam } = editor;
  const change = (patch: GarageUpdate) => void session.change(patch);

  async function changePosition(position: Position | null) {
    const { latitude = null, longitude = null } = position ?? {};
    const isSaved = await session.change({ geo_lat: latitude, geo_lng: longitude });
    if (isSaved && position) toast.success(`Геопозиция: ${latitude}, ${longitude}`);
  }
  const whereTo = (
    <StoryOptions
      target={story.target}
      onChoose={story.setTarget}
      summary={story.summary}
      onConfigure={story.openSettings}
    />
  );
  // A story that goes out alone has none of what a post has.
  if (item.story_only) return whereTo;
  return (
    <Animated.View entering={FadeIn.duration(200)}>
      {item.source_url ? (
        <CheckRow
          label="Добавить источник"
          checked={item.include_source}
          onToggle={() => change({ include_source: !item.include_source })}
        />
      ) : null}
      <CheckRow
        label="Подпись админа"
        checked={item.signed}
        onToggle={() => {
          if (item.signed) change({ signed: false });
          else confirmAdminSignature(() => change({ signed: true }));
        }}
      />
      <Watermark editor={editor} />
      <CheckRow
        label="Закрыть комментарии"
        checked={item.close_comments}
        onToggle={() => change({ close_comments: !item.close_comments })}
      />
      <OwnCommentOption editor={editor} />
      {whereTo}
      {!isTeam && (
        <CheckRow
          label="На стене только последний пост серии"
          topic="post_replace_previous"
          checked={item.replace_previous}
          onToggle={() => change({ replace_previous: !item.replace_previous })}
        />
      )}
      <CheckRow
        label="Без уведомлений"
        topic="post_mute_notifications"
        checked={item.mute_notifications}
        onToggle={() => change({ mute_notifications: !item.mute_notifications })}
      />
      <PhotoLayout editor={editor} />
      <CopyrightOption editor={editor} />
      <PositionRow
        latitude={item.geo_lat}
        longitude={item.geo_lng}
        onChange={(position) => void changePosition(position)}
      />
    </Animated.View>
  );
}

function Watermark({ editor: { session, draft, item, env } }: { editor: PostEditor }) {
  const text = useStore(draft.store, (fields) => fields.watermarkText);
  const isOn = item.watermark_enabled ?? env.watermark.enabled;
  return (
    <WatermarkRow
      isOn={isOn}
      onToggle={() => void session.change({ watermark_enabled: !isOn })}
      text={text}
      onChangeText={(watermarkText) => draft.change({ watermarkText })}
      onBlur={session.saveFields}
      usualText={env.watermark.text || env.groupName}
    />
  );
}

function PhotoLayout({ editor: { session, item, env } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
  if (item.post_attachments.filter(({ type }) => type === 'photo').length < 2) return null;
  const layout = item.photo_layout ?? env.photoLayout;
  const chip = (key: 'grid' | 'carousel', label: string) => (
    <AppChip
      label={label}
      active={layout === key}
      onPress={() => void session.change({ photo_layout: key })}
    />
  );
  return (
    <View style={[styles.layout, { borderBottomColor: colors.sep }]}>
      <AppText tone="sub" style={styles.label}>
        Фото в VK
      </AppText>
      {chip('grid', 'Сетка')}
      {chip('carousel', 'Карусель')}
    </View>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 48,
  },
  // Close under the title, which stands in the middle of its press.
  inForce: { marginTop: -Spacing.sm },
  turned: { transform: [{ rotate: '180deg' }] },
  layout: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingVertical: Spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  label: { flex: 1, minWidth: 90 },
});
