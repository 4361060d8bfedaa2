import { openContentUrl } from '@/text/openContentUrl';
import { CardActionGroup, CardActions, CardButton } from './CardButton';

type Props = {
  /** Of the post at VK. */
  address: string;
  isInGarage: boolean;
  isSaving: boolean;
  /** It holds something that can be taken. */
  canTake: boolean;
  onToGarage: () => void;
  onToCreativity: () => void;
};

/** What can be done with a post found at VK. */
export function TakeActions({
  address,
  isInGarage,
  isSaving,
  canTake,
  onToGarage,
  onToCreativity,
}: Props) {
  return (
    <CardActions>
      <CardActionGroup isLast>
        <CardButton
          label={isInGarage ? 'Добавлено' : 'В Гараж'}
          look="accent"
          busy={isSaving}
          disabled={isInGarage || !canTake}
          onPress={onToGarage}
        />
        <CardButton label="В Креатив" disabled={!canTake} onPress={onToCreativity} />
        <CardButton label="Открыть" edge="right" onPress={() => void openContentUrl(address)} />
      </CardActionGroup>
    </CardActions>
  );
}
