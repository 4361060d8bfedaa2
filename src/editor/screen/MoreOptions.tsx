import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { useStore } from 'zustand';
import { toast } from '@/core/toast';
import { isEmptyPatch, omitApplied } from '@/garage/data/writes/garagePatch';
import { CopyrightRow } from '@/post/options/CopyrightRow';
import {
  isSwitch,
  type PostOption,
  postSwitches,
  storedPostOptions,
} from '@/post/options/optionDefinitions';
import { PhotoLayoutRow } from '@/post/options/PhotoLayoutRow';
import { PositionRow } from '@/post/options/PositionRow';
import { PostOptions } from '@/post/options/PostOptions';
import { scheduledAt } from '@/post/options/postTimer';
import { StoryOptions } from '@/post/story/StoryOptions';
import { summarizeStory } from '@/post/story/storyDraft';
import { AD_NOTICE, flagsFromTarget } from '@/post/story/storyTarget';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import type { GarageStory } from './useGarageStory';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; story: GarageStory };

/** The options of a post; each is saved as soon as it is changed. */
export function MoreOptions({ editor, story }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const activeOptions = describeActiveOptions(editor.item);
  return (
    <View>
      <AppPress onPress={() => setIsOpen(!isOpen)} aria-expanded={isOpen} style={styles.toggle}>
        <AppText variant="row">Дополнительно</AppText>
        <View style={isOpen && styles.turned}>
          <AppIcon icon={ChevronDown} />
        </View>
      </AppPress>
      {!isOpen && activeOptions !== '' && (
        <AppText variant="note" tone="sub" style={styles.activeOptions}>
          {activeOptions}
        </AppText>
      )}
      {isOpen && <Options editor={editor} story={story} />}
    </View>
  );
}

function Options({ editor, story }: Props) {
  const { session, draft, item, env } = editor;
  const { timer, story: settings, ...typed } = useStore(draft.store);
  const [wasAd] = useState(item.is_ad);

  function change(patch: GarageUpdate) {
    const endsStory = patch.is_ad && item.story_enabled;
    if (endsStory) toast.info(AD_NOTICE);
    void session.change({ ...patch, ...(endsStory && flagsFromTarget('wall')) });
  }

  /** Leaves out what is stored already: with it, "keep mine" in a conflict would undo what others have changed. */
  async function saveAll(fields: GarageUpdate) {
    const changes = omitApplied(fields, session.store.getState().edit.stored);
    return isEmptyPatch(changes) ? item : session.change(changes);
  }

  return (
    <Animated.View entering={FadeIn.duration(200)}>
      <PostOptions
        options={storedPostOptions}
        post={{ ...item, ...typed, status: undefined, scheduled_at: scheduledAt(timer) }}
        text={draft.text}
        mediaEditor={editor.media}
        // Without the registry no advertisement can go out, and only the composer offers to prepare one. A post that
        // is one already can become an ordinary one here, and an advertisement again if that was a slip.
        env={{ ...env, adsAllowed: env.adsAllowed && (env.ordEnabled || item.is_ad || wasAd) }}
        onChange={change}
        onSave={saveAll}
        onType={draft.change}
        onBlur={session.saveFields}
        rows={{
          source: item.source_url && (
            <CheckRow
              label="Добавить источник"
              checked={item.include_source}
              onToggle={() => change({ include_source: !item.include_source })}
            />
          ),
          auto_comment: <OwnCommentOption editor={editor} />,
          story: (
            <StoryOptions
              target={story.target}
              onChoose={story.setTarget}
              summary={summarizeStory({ ...item, ...settings }, story.photos, item.post_text)}
              onConfigure={story.openSettings}
            />
          ),
          photo_layout: (
            <PhotoLayoutRow
              attachments={item.post_attachments}
              chosen={item.photo_layout}
              defaultLayout={env.photoLayout}
              onChoose={(photo_layout) => change({ photo_layout })}
            />
          ),
          copyright: <Copyright editor={editor} />,
          geo: <PositionRow post={item} search={editor.position} />,
        }}
      />
    </Animated.View>
  );
}

/**
 * The community's own first comment, written together with the post, which closes the comments after it. Here it can
 * only be removed.
 */
function OwnCommentOption({ editor: { session, item } }: { editor: PostEditor }) {
  if (!hasOwnComment(item)) return null;
  const text = item.auto_comment_text || 'Видео';
  async function askToRemove() {
    const isAgreed = await showConfirm({
      title: 'Убрать комментарий?',
      message: `${text}\n\nКомментарии под постом будут открыты.`,
      yes: 'Убрать',
      isDestructive: true,
    });
    if (!isAgreed) return;
    await session.change({
      auto_comment_text: null,
      auto_comment_attachments: null,
      close_comments: false,
    });
  }
  return (
    <>
      <CheckRow
        label="Комментарий и закрыть"
        checked
        showSeparator={false}
        onToggle={() => void askToRemove()}
      />
      <AppText variant="note" style={styles.ownComment}>
        {text}
      </AppText>
    </>
  );
}

function Copyright({ editor: { session, draft } }: { editor: PostEditor }) {
  const text = useStore(draft.store, (fields) => fields.copyright ?? '');
  const isGiven = text.trim() !== '';

  function clear() {
    if (!isGiven) return;
    draft.change({ copyright: '' });
    session.saveFields();
  }

  return (
    <CopyrightRow
      isOn={isGiven}
      isOpen
      onToggle={clear}
      text={text}
      onChangeText={(copyright) => draft.change({ copyright })}
      onBlur={session.saveFields}
    />
  );
}

const hasOwnComment = (item: GarageItem) =>
  Boolean(item.auto_comment_text || item.auto_comment_attachments?.length);

/** One line with the options that are on, shown while they are folded. */
function describeActiveOptions(item: GarageItem): string {
  // A story without a post has none of these options.
  if (item.story_only) return '';
  const own: Partial<Record<PostOption, unknown>> = {
    story: item.story_enabled && 'Пост + история',
    auto_comment: hasOwnComment(item) && 'Комментарий от сообщества',
    copyright: item.copyright && 'Источник (copyright)',
    geo: item.geo_lat !== null && 'Геопозиция',
  };
  const describe = (option: PostOption) => {
    if (!isSwitch(option)) return own[option];
    const { label, summary = label } = postSwitches[option];
    return item[option] && summary;
  };
  return storedPostOptions.map(describe).filter(Boolean).join(' · ');
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 48,
  },
  // The title is centred in a higher press area: without this the line would stand too far below it.
  activeOptions: { marginTop: -Spacing.sm },
  turned: { transform: [{ rotate: '180deg' }] },
  ownComment: { paddingBottom: Spacing.md },
});
