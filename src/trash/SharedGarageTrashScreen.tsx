import { TrashPage } from './TrashPage';

/** What was deleted from the team's garage in force: it can come back, but not be destroyed from here. */
export const SharedGarageTrashScreen = ({ onBack }: { onBack: () => void }) => (
  <TrashPage emptyText="Удалённые записи группы появятся здесь" onBack={onBack} />
);
