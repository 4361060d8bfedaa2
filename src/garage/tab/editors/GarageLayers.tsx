import type { GarageActions } from '../actions/GarageActions';

type Props = { actions: GarageActions; sendingItemId: string | null };

/** Everything that opens above the garage: editors, previews, the trash, the picture viewer. */
export function GarageLayers(_props: Props) {
  return null;
}
