/*
 * Shows the account's templates and swaps the list for the edit form when one is chosen or a new
 * one is wanted. The choice is held in the outer component, while the list part has the hooks for
 * refreshing, for the back action and for drafts of deleted templates. The rows decide by
 * themselves between an error, a skeleton, an empty state and the templates.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isBeingCreated } from '@/core/api/createIdempotently';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { loadIdsOf, useDeletedEdits } from '@/drafts/useDeletedEdits';
import { TemplateEditScreen } from '@/post/templates/TemplateEditScreen';
import { useTemplatesList } from '@/post/templates/templates';
import type { Template } from '@/records/posts/templates';
import { cutText } from '@/ui/format/cutText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { useBackPress } from '@/ui/layout/useBackPress';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { usePullToRefresh } from '@/ui/list/usePullToRefresh';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';

/** The account's templates, and the form of the one that was chosen. */
export function TemplateListScreen({ onBack }: { onBack: () => void }) {
  // Undefined shows the list, "new" an empty form, and a template the form for editing it.
  const [edited, setEdited] = useState<Template | 'new'>();
  if (edited) {
    const template = edited === 'new' ? undefined : edited;
    return <TemplateEditScreen template={template} onBack={() => setEdited(undefined)} />;
  }
  // The list is a component of its own, so its hooks stop when the edit form replaces it.
  // Otherwise its back action would still be registered and could leave the whole page from within
  // the form.
  return <TemplateList onEdit={setEdited} onBack={onBack} />;
}

type Props = { onEdit: (template: Template | 'new') => void; onBack: () => void };

function TemplateList({ onEdit, onBack }: Props) {
  const refreshControl = usePullToRefresh(useTemplatesList().refetch);
  useDeletedEdits({
    kind: 'templates',
    // The ids are requested anew rather than taken from the list on the screen, which may be an
    // old copy.
    loadIds: () => loadIdsOf('/templates?limit=200'),
    notice: () => 'Шаблон удалили. Ваши правки ждут под «Создать шаблон»',
  });
  useBackPress(onBack);
  return (
    <SettingsScreenLayout title="Шаблоны" onBack={onBack} refreshControl={refreshControl}>
      <Rows onEdit={onEdit} />
      <View style={styles.foot}>
        <AppButton title="Создать шаблон" onPress={() => onEdit('new')} />
      </View>
    </SettingsScreenLayout>
  );
}

function Rows({ onEdit }: Pick<Props, 'onEdit'>) {
  // The order of the checks below matters. An error takes the screen only if there are no
  // templates to show; otherwise the rows stay. The skeleton comes before the empty state, so that
  // "Нет шаблонов" isn't claimed before data has arrived.
  const { data, templates, error, refetch } = useTemplatesList();
  // That the phone's copy is empty tells nothing.
  if (templates.length === 0 && error) {
    return <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />;
  }
  if (!data) return <ListSkeleton />;
  if (templates.length === 0) {
    return <EmptyState title="Нет шаблонов" subtitle="Создайте первый шаблон" />;
  }
  // A template that is still being created is listed but can't be opened yet.
  return (
    <AppGroup>
      {templates.map((template) => (
        <AppRow
          key={template.id}
          title={template.title}
          titleLines={2}
          subtitle={summarize(template)}
          subtitleLines={0}
          hasChevron
          disabled={isBeingCreated(template)}
          onPress={() => onEdit(template)}
        />
      ))}
    </AppGroup>
  );
}

function summarize({ text, attachments }: Template): string {
  // Line breaks and runs of spaces become single spaces before the length is measured, so they
  // don't use up the 80 characters: "a", two line breaks and "b" count as three.
  const line = text.replace(/\s+/g, ' ');
  const start = line.length > 80 ? `${cutText(line, 80)}...` : line;
  // The number of attachments goes on a line of its own, after the cut, so a long text can't push
  // it out. Without attachments the line is left out.
  return attachments.length > 0 ? `${start}\n📎 ${attachments.length}` : start;
}

const styles = StyleSheet.create({ foot: { padding: Spacing.lg } });
