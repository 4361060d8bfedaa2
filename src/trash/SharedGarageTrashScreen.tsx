import { TrashPage } from './TrashPage';

/** The trash of a team's garage: posts can be restored, but not deleted for good. */
export const SharedGarageTrashScreen = ({ onBack }: { onBack: () => void }) => (
  <TrashPage emptyText="Удалённые записи группы появятся здесь" onBack={onBack} />
);
