import Paperclip from 'lucide-react-native/icons/paperclip';
import { useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { Template } from '@/records/posts/templates';
import { pluralize } from '@/ui/format/formatNumber';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';
import { fillVariables } from '@/variables/fillVariables';
import { useVariablesList } from '@/variables/variables';
import { useTemplatesList } from './templates';

type Props = {
  isOpen: boolean;
  onClose: () => void;
  onPick: (template: Template) => void;
  onCreate?: () => void;
  /** False where the service doesn't fill in the user's variables: then a template comes with their present values. */
  hasVariables: boolean;
};

/** Lets the user choose a template for a post. */
export function TemplateSheet({ isOpen, onClose, onPick, onCreate, hasVariables }: Props) {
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
      {() => (
        <Templates
          hasVariables={hasVariables}
          onPick={(template) => thenClose(() => onPick(template))()}
        />
      )}
    </ValueSheet>
  );
}

function Templates({ onPick, hasVariables }: Pick<Props, 'onPick' | 'hasVariables'>) {
  const { data, templates, error, refetch } = useTemplatesList();
  const variables = useVariablesList(!hasVariables);
  // Without the values the text would go out with the variables' names.
  const list = { data: templates.length > 0, error, refetch };
  const failed = [list, variables].find((each) => !each.data && each.error);
  if (failed) {
    const retry = () => void failed.refetch();
    return <ErrorBanner message={extractErrorMessage(failed.error)} onRetry={retry} />;
  }
  if (!data || variables.isLoading) return <ListSkeleton />;
  const fill = (text: string) => (hasVariables ? text : fillVariables(text, variables.data ?? []));
  if (templates.length === 0) return <EmptyState title="Нет шаблонов" />;
  return templates.map((template) => (
    <AppRow
      key={template.id}
      nested
      title={template.title}
      subtitle={template.text}
      subtitleLines={1}
      right={<MediaCount count={template.attachments.length} />}
      rightLabel={describeMedia(template.attachments.length)}
      onPress={() => onPick({ ...template, text: fill(template.text) })}
    />
  ));
}

const describeMedia = (count: number) =>
  count > 0 ? pluralize(count, 'вложение', 'вложения', 'вложений') : undefined;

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
