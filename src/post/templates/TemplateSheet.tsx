import Paperclip from 'lucide-react-native/icons/paperclip';
import { useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { Template } from '@/records/posts/templates';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';
import { useTemplatesList } from './templates';

type Props = {
  isOpen: boolean;
  onClose: () => void;
  onPick: (template: Template) => void;
  onCreate?: () => void;
};

/** Lets the user choose a template for a post. */
export function TemplateSheet({ isOpen, onClose, onPick, onCreate }: Props) {
  useEffect(() => {
    if (isOpen) Keyboard.dismiss();
  }, [isOpen]);
  const thenClose = (act: () => void) => () => {
    onClose();
    act();
  };
  return (
    <ValueSheet
      value={isOpen || null}
      onClose={onClose}
      snapPoints={['50%', '85%']}
      topBar={
        <>
          <AppText variant="heading" accessibilityRole="header">
            Шаблоны
          </AppText>
          {onCreate && <AppLink title="Создать" onPress={thenClose(onCreate)} />}
        </>
      }
    >
      {() => <Templates onPick={(template) => thenClose(() => onPick(template))()} />}
    </ValueSheet>
  );
}

function Templates({ onPick }: Pick<Props, 'onPick'>) {
  const { data, templates, error, refetch } = useTemplatesList();
  if (!data) {
    if (!error) return <ListSkeleton />;
    return <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />;
  }
  if (templates.length === 0) return <EmptyState title="Нет шаблонов" />;
  return templates.map((template) => (
    <AppRow
      key={template.id}
      nested
      title={template.title}
      subtitle={template.text}
      subtitleLines={1}
      right={<MediaCount count={template.attachments.length} />}
      onPress={() => onPick(template)}
    />
  ));
}

function MediaCount({ count }: { count: number }) {
  if (count === 0) return null;
  return (
    <View style={styles.media}>
      <AppIcon icon={Paperclip} />
      <AppText variant="note" tone="sub">
        {count}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  media: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
