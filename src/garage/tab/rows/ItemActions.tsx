/*
 * Chooses the buttons under a card by the status of its post. A `vk_managed` post gets one that
 * opens its VK post, a `sent` one gets open or edit, and the rest go to `WaitingActions` with
 * delete, day, time, send and open. Nothing is stored here: picking a time and sending go back
 * through the callbacks in the props, the other presses through `actions`.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Trash from 'lucide-react-native/icons/trash-2';
import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import { CardActionGroup, CardActions, CardButton } from '@/ui/card/CardButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import type { GarageItemActions } from '../actions/GarageActions';

type Props = {
  item: GarageItem;
  actions: GarageItemActions;
  /**
   * False disables day, time and send, while delete and open keep working.
   */
  canPublish: boolean;
  /**
   * When empty, the button reads «Дата» in the unset style; `timeLabel` works the same way with
   * «Время».
   */
  dayLabel: string;
  timeLabel: string;
  onPickDay: () => void;
  onPickTime: () => void;
  onSend: () => void;
};

/** The buttons at the foot of a card, by the status of its post. */
export function ItemActions(props: Props) {
  const { item, actions } = props;
  if (item.status === 'vk_managed') {
    return (
      <CardActions>
        <CardActionGroup isLast>
          <CardButton
            label="Изменить"
            variant="main"
            edge="right"
            onPress={() => actions.onOpenVkPost(item)}
          />
        </CardActionGroup>
      </CardActions>
    );
  }
  // «Понятно» sets `publish_warning` to null, and the button goes away once the item comes back
  // without the warning.
  if (item.status === 'sent') {
    return (
      <CardActions>
        {item.publish_warning ? (
          <CardButton
            label="Понятно"
            edge="left"
            onPress={() => actions.onUpdate(item.id, { publish_warning: null })}
          />
        ) : null}
        <CardActionGroup isLast>
          <CardButton
            label={item.story_only ? 'Открыть' : 'Редактировать'}
            variant="main"
            edge="right"
            onPress={() => actions.onPress(item)}
          />
        </CardActionGroup>
      </CardActions>
    );
  }
  // Every other status lands here, even one that `hasKnownStatus` rejects; such a post can be
  // opened or deleted but not sent.
  return <WaitingActions {...props} />;
}

function WaitingActions({
  item,
  actions,
  canPublish,
  dayLabel,
  timeLabel,
  onPickDay,
  onPickTime,
  onSend,
}: Props) {
  // A `failed` post uses the same `onSend` under the label «Повторить». Without `canPublish` that
  // button is shown but disabled, whereas a `deleted_from_vk` post has none at all.
  return (
    <CardActions>
      <CardActionGroup>
        <CardButton label="Удалить" edge="left" onPress={() => actions.onDelete(item.id)}>
          <AppIcon icon={Trash} />
        </CardButton>
        <CardButton
          label={dayLabel || 'Дата'}
          variant={dayLabel ? 'setPill' : 'pill'}
          disabled={!canPublish}
          onPress={onPickDay}
        />
        <CardButton
          label={timeLabel || 'Время'}
          variant={timeLabel ? 'setPill' : 'pill'}
          disabled={!canPublish}
          onPress={onPickTime}
        />
      </CardActionGroup>
      <CardActionGroup isLast>
        {item.status !== 'deleted_from_vk' && hasKnownStatus(item) && (
          <CardButton
            label={item.status === 'failed' ? 'Повторить' : 'Отправить'}
            variant="main"
            disabled={!canPublish}
            onPress={onSend}
          />
        )}
        <CardButton label="Открыть запись" edge="right" onPress={() => actions.onPress(item)}>
          <AppIcon icon={ChevronRight} />
        </CardButton>
      </CardActionGroup>
    </CardActions>
  );
}
