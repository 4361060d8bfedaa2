import { StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import { withCommunity } from '@/post/group/withCommunity';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { toUnsavedQuestion } from '@/ui/form/useLeaveGuard';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { BlockEditor } from './BlockEditor';
import { CoverPreview } from './CoverPreview';
import { createBlock, MAX_BLOCKS } from './coverBlock';
import { hasContent } from './coverDesign';
import { StickerEditor } from './StickerEditor';
import { useStickerUpload } from './stickerGallery';
import type { CoverForm } from './useCoverForm';
import { useCoverWrites } from './useCoverWrites';

const LEAVE_QUESTION = toUnsavedQuestion('Обложка не обновлена. Уйти без сохранения?');

const RESTORE_QUESTIONS = {
  restore: {
    title: 'Восстановить обложку?',
    message:
      'Вернётся обложка, которая была до оформления. Области и стикеры в редакторе исчезнут.',
    yes: 'Восстановить',
    isDestructive: true,
  },
  'restore-pristine': {
    title: 'Восстановить из оригинала?',
    message:
      'Вернётся самая первая обложка, какой она была до Razude. Области и стикеры в редакторе исчезнут.',
    yes: 'Восстановить',
    isDestructive: true,
  },
};

type Props = {
  groupId: string;
  form: CoverForm;
  onBack: () => void;
};

/** Edits the texts and stickers on a community's cover. */
export function CoverEditor({ groupId, form, onBack }: Props) {
  const { colors } = useAppTheme();
  const { bottom } = useScreenInsets();
  const total = useStore(form.store, ({ blocks }) => blocks.length);
  const isFilled = useStore(form.store, hasContent);
  const { groups } = useActiveGroup();
  const groupName = groups.length > 1 ? findCommunity(groups, groupId)?.display_name : undefined;
  const { running, run } = useCoverWrites(groupId, groupName, form);
  const { isUploading, upload } = useStickerUpload(form);
  const ask = useConfirm();

  // False also while the newest design is being saved.
  const hasUnsent = () => form.hasUnsent() && !isDeepEqual(form.store.getState(), running?.design);
  const leave = useLeaveForm({ ...form, hasUnsent }, onBack, {
    isUploading,
    question: LEAVE_QUESTION,
  });

  const isBusy = running !== undefined;
  function askToRestore(write: keyof typeof RESTORE_QUESTIONS) {
    const { message, ...question } = RESTORE_QUESTIONS[write];
    ask({ ...question, message: withCommunity(message, groupName) }, () => run(write));
  }

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Редактор обложки" groupId={groupId} topic="cover" onBack={leave} />
      <CoverPreview groupId={groupId} form={form} />
      <KeyboardAwareScrollView
        bottomOffset={Spacing.xxxl}
        keyboardShouldPersistTaps="handled"
        style={styles.fill}
        contentContainerStyle={[styles.column, { paddingBottom: Spacing.lg + bottom }]}
      >
        <AppText variant="note" tone="sub">
          Razude меняет обложку для компьютера. В приложении ВКонтакте у группы своя обложка, её
          загружают в настройках сообщества.
        </AppText>
        {Array.from({ length: total }, (_, index) => (
          <BlockEditor
            // biome-ignore lint/suspicious/noArrayIndexKey: blocks have no ids.
            key={index}
            form={form}
            index={index}
            total={total}
            isBusy={isBusy}
            groupId={groupId}
          />
        ))}
        {total < MAX_BLOCKS && (
          <AppButton
            title={`+ Добавить область (${total}/${MAX_BLOCKS})`}
            variant="secondary"
            onPress={() => {
              const { blocks } = form.store.getState();
              form.change({ blocks: [...blocks, createBlock(blocks.length)] });
            }}
          />
        )}
        <StickerEditor form={form} isUploading={isUploading} onUpload={() => void upload()} />
        <View style={styles.buttons}>
          <View style={styles.button}>
            <AppButton
              title="Восстановить"
              variant="secondary"
              disabled={isBusy}
              loading={running?.write === 'restore'}
              onPress={() => askToRestore('restore')}
            />
          </View>
          <View style={styles.button}>
            <AppButton
              title="Обновить обложку"
              disabled={isBusy || !isFilled}
              loading={running?.write === 'update'}
              onPress={() => run('update')}
            />
          </View>
        </View>
        <AppButton
          title="Восстановить из оригинала"
          variant="secondary"
          disabled={isBusy}
          loading={running?.write === 'restore-pristine'}
          onPress={() => askToRestore('restore-pristine')}
        />
      </KeyboardAwareScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  column: { gap: Spacing.md, padding: Layout.horizontalPadding, paddingTop: Spacing.xs },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.sm, rowGap: Spacing.md },
  // With large letters each has a line of its own.
  button: { flexGrow: 1 },
});
