import Pin from 'lucide-react-native/icons/pin';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { EditorActions } from '@/post/frame/EditorActions';
import { EditorFrame } from '@/post/frame/EditorFrame';
import { MediaEditor, type MediaEditorHandle } from '@/post/media/MediaEditor';
import { describePersonalOptions } from '@/post/options/listPersonalOptions';
import { NewTemplateLayer } from '@/post/templates/NewTemplateLayer';
import { DraftEditor } from '@/post/textEditor/DraftEditor';
import { useGarageDraftText } from '@/post/textEditor/useGarageDraftText';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LabelledField } from '@/ui/form/LabelledField';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { warnOfNoValue } from '@/variables/variables';
import { isTimerActive, useWallDeleteTimers, type WallDeleteTimer } from '../data/deleteTimers';
import { WallSwitches } from '../edit/WallSwitches';
import { PinCycles } from './PinCycles';
import type { Pinned } from './pinnedPost';
import { getLostParts, getOptionsLostByRenewal, getPartsLostByRenewal } from './pinParts';
import { createDeleteQuestion, createRenewalQuestion, createReplaceQuestion } from './pinQuestions';
import type { PinForm } from './usePinForm';
import { type Cycles, toGeoFields, usePinWrites } from './usePinWrites';

type Props = {
  vk: VkProxyClient;
  groupId: string;
  loaded: Pinned;
  form: PinForm;
  onBack: () => void;
};

/** Publishes a new pinned post in place of the current one, and sets how the server renews it. */
export function PinEditor({ vk, groupId, form, loaded, onBack }: Props) {
  const { colors } = useAppTheme();
  const { groups } = useActiveGroup();
  const groupName = groups.length > 1 && findCommunity(groups, groupId)?.display_name;
  const ask = useConfirm();
  const media = useRef<MediaEditorHandle>(null);
  const [api] = useState(() => createGarageApi());
  const [isUploading, setIsUploading] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  const [isTemplateOpen, setIsTemplateOpen] = useState(false);
  const fields = useStore(form.store);
  const { change } = form;
  const text = useGarageDraftText(fields.text, (typed) => change({ text: typed }));
  const { post, cycles, busy, ...writes } = usePinWrites({ vk, groupId, loaded, form });
  const isWriting = busy === 'replace' || busy === 'delete';

  const { data: timers } = useWallDeleteTimers(groupId);
  const isTimed = (timer: WallDeleteTimer) => timer.post_id === post?.id && isTimerActive(timer);
  /** The timer would delete only the post that is pinned now. */
  function getLostTimer() {
    if (!timers) return ['таймер удаления, если он есть'];
    return timers.some(isTimed) ? ['таймер удаления'] : [];
  }

  const leave = useLeaveForm(form, onBack, { isSaving: isWriting, isUploading });

  async function askToReplace() {
    if (!(await media.current?.confirmComplete())) return;
    const source = fields.hasSource ? fields.source.trim() : '';
    const isRenewed = cycles.republish_cycle_minutes > 0;
    const lost = isRenewed ? getOptionsLostByRenewal({ ...fields, source, geo: post?.geo }) : [];
    const lostWithPost = post && [...getLostParts(post, fields.isSigned), ...getLostTimer()];
    const shown = { story_only: false, signed: fields.isSigned, ...toGeoFields(post) };
    const personal = describePersonalOptions(shown);
    const question = createReplaceQuestion(lostWithPost, groupName, lost, personal);
    const place = { groupId, canUseVariables: true };
    const message = await warnOfNoValue(question.message ?? '', fields.text, place);
    ask({ ...question, message }, () => void writes.replace());
  }

  function changeCycles(next: Partial<Cycles>) {
    const save = () => void writes.changeCycles(next);
    const isTurnedOn = next.republish_cycle_minutes && !cycles.republish_cycle_minutes;
    const lost = isTurnedOn && post ? [...getPartsLostByRenewal(post), ...getLostTimer()] : [];
    if (lost.length > 0) ask(createRenewalQuestion(lost), save);
    else save();
  }

  /** Empties the form after the pinned post was deleted, unless the user has edited it. */
  function clearDeletedPin() {
    if (form.hasUnsent()) return;
    text.edit('');
    change({ attachments: [] });
    void form.markSaved(form.store.getState());
  }

  return (
    <EditorFrame
      title="Закреп"
      groupId={groupId}
      topic="pinned"
      onBack={leave}
      bar={
        <EditorActions
          links={
            post && (
              <AppLink
                title="Удалить закреп"
                tone="err"
                busy={busy === 'delete'}
                disabled={busy !== null}
                onPress={() =>
                  ask(createDeleteQuestion(groupName), () => void writes.remove(clearDeletedPin))
                }
              />
            )
          }
        >
          <BottomActionButton
            icon={Pin}
            label={isUploading ? 'Загрузка…' : post ? 'Обновить закреп' : 'Закрепить'}
            disabled={!fields.text.trim() || isUploading || isAsking || busy !== null}
            loading={busy === 'replace'}
            onPress={() => {
              setIsAsking(true);
              void askToReplace().finally(() => setIsAsking(false));
            }}
          />
        </EditorActions>
      }
      layers={isTemplateOpen && <NewTemplateLayer onBack={() => setIsTemplateOpen(false)} />}
    >
      {post && (
        <View style={[styles.current, { backgroundColor: colors.g1 }]}>
          <AppIcon icon={Pin} tone="accent" size="sm" />
          <AppText tone="sub" style={styles.fill}>
            {`Текущий закреп: ID ${post.id}`}
          </AppText>
        </View>
      )}
      <DraftEditor
        text={text}
        groupId={groupId}
        editable={!isWriting}
        autoFocus={!post && !fields.text}
        media={{
          attachments: fields.attachments,
          onChange: (attachments) => change({ attachments }),
        }}
        mediaEditor={media}
        stepBack={form.stepBack}
        onCreateTemplate={() => setIsTemplateOpen(true)}
        hasAudience
      />
      <MediaEditor
        ref={media}
        api={api}
        draft={form.media}
        attachments={fields.attachments}
        community={{ groupId, api }}
        shows={(button) => button !== 'market' && button !== 'clipboard'}
        disabled={isWriting}
        onChange={(attachments) => change({ attachments })}
        onUploadingChange={setIsUploading}
      />
      <View>
        <WallSwitches fields={fields} disabled={isWriting} onChange={change} />
        <CheckRow
          label="Источник (copyright)"
          checked={fields.hasSource}
          showSeparator={!fields.hasSource}
          disabled={isWriting}
          onToggle={() => change({ hasSource: !fields.hasSource })}
        />
        {fields.hasSource && (
          <LabelledField
            label="URL источника:"
            value={fields.source}
            onChangeText={(source) => change({ source })}
            // The server's limit.
            max={2048}
            editable={!isWriting}
            keyboardType="url"
            placeholder="https://example.com/article"
            returnKeyType="done"
            nested={false}
          />
        )}
      </View>
      <PinCycles
        cycles={cycles}
        disabled={isUploading || isAsking || busy !== null}
        onChange={changeCycles}
      />
      <AppText variant="note" tone="sub">
        При обновлении выходит новый закреп без уведомления подписчиков, старый удаляется после
        него.
      </AppText>
    </EditorFrame>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  current: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderRadius: Radius.md,
  },
});
