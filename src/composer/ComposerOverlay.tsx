import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import CreativityScreen from './CreativityScreen';

type Props = { draft: CreativityDraft | null; onClose: () => void };

/** The composer over another screen, such as the one on which a post was found. */
export function ComposerOverlay({ draft, onClose }: Props) {
  if (!draft) return null;
  return (
    <OpenedPage>
      <CreativityScreen key={draft.sourceUrl} initialDraft={draft} onBack={onClose} />
    </OpenedPage>
  );
}
