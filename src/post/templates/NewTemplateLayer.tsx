import { OpenedPage } from '@/ui/layout/OpenedPage';
import { TemplateEditScreen } from './TemplateEditScreen';

/** The screen for a new template, over a post editor. */
export function NewTemplateLayer({ onBack }: { onBack: () => void }) {
  return (
    <OpenedPage>
      <TemplateEditScreen onBack={onBack} />
    </OpenedPage>
  );
}
