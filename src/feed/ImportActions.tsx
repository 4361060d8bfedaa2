import { useIsImported } from '@/garage/data/importedPosts';
import { CardActionGroup, CardActions, CardButton } from '@/post/card/CardButton';
import { openContentUrl } from '@/text/links/openContentUrl';
import { useIsSaving } from './toGarage';

type Props = {
  /** Of the post at VK. */
  address: string;
  /** It holds something that can be taken. */
  canTake: boolean;
  onToGarage: () => void;
  onToCreativity: () => void;
};

/** What can be done with a post found at VK. */
export function ImportActions({ address, canTake, onToGarage, onToCreativity }: Props) {
  const isSaving = useIsSaving(address);
  const isInGarage = useIsImported(address);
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
