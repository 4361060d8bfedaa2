import { useRecyclingState } from '@shopify/flash-list';
import { useIsImported } from '@/garage/data/importedPosts';
import { openContentUrl } from '@/text/links/openContentUrl';
import { CardActionGroup, CardActions, CardButton } from '@/ui/card/CardButton';
import { useIsImporting } from './importToGarage';

type Props = {
  postUrl: string;
  /** The community that the garage would save it for. */
  groupId: string | null;
  /** The post has text or media that can be imported. */
  canImport: boolean;
  onToGarage: () => void;
  onToCreativity: () => void;
};

/** The buttons of a post found at VK: import it into the garage, start a draft from it, or open it. */
export function ImportActions({ postUrl, groupId, canImport, onToGarage, onToCreativity }: Props) {
  const isSaving = useIsImporting(postUrl, groupId);
  const isInGarage = useIsImported(postUrl, groupId);
  const [isInCreativity, setIsInCreativity] = useRecyclingState(false, [postUrl]);
  return (
    <CardActions>
      <CardActionGroup isLast>
        <CardButton
          label={isInGarage ? 'Добавлено' : isSaving ? 'Добавляем' : 'В Гараж'}
          variant={isInGarage ? 'done' : 'main'}
          disabled={isInGarage || isSaving || !canImport}
          onPress={() => {
            setIsInCreativity(false);
            onToGarage();
          }}
        />
        <CardButton
          label="В Креатив"
          variant={isInCreativity ? 'done' : 'plain'}
          disabled={!canImport}
          onPress={() => {
            setIsInCreativity(true);
            onToCreativity();
          }}
        />
        <CardButton label="Открыть" edge="right" onPress={() => void openContentUrl(postUrl)} />
      </CardActionGroup>
    </CardActions>
  );
}
