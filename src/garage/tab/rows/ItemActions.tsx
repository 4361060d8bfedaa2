import ChevronRight from 'lucide-react-native/icons/chevron-right';
import X from 'lucide-react-native/icons/x';
import { CardActions, CardButton, CardSpacer } from '@/post/card/CardButton';
import type { GarageItem } from '@/records/garage';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { GarageItemActions } from '../actions/GarageActions';

type Props = {
  item: GarageItem;
  actions: GarageItemActions;
  canPublish: boolean;
  dayLabel: string;
  timeLabel: string;
  onPickDay: () => void;
  onPickTime: () => void;
  onSend: () => void;
};

/** The buttons at the foot of a card, by what can still be done with the post. */
export function ItemActions(props: Props) {
  const { item, actions } = props;
  if (item.status === 'vk_managed') {
    return (
      <CardActions>
        <CardSpacer />
        <CardButton
          label="Открыть в VK"
          look="accent"
          edge="right"
          onPress={() => actions.onOpenVkPost(item)}
        />
      </CardActions>
    );
  }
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
        <CardSpacer />
        <CardButton
          label={item.story_only ? 'Открыть' : 'Редактировать'}
          look="accent"
          edge="right"
          onPress={() => actions.onPress(item)}
        />
      </CardActions>
    );
  }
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
  const { colors } = useAppTheme();
  return (
    <CardActions>
      <CardButton label="Удалить" edge="left" onPress={() => actions.onDelete(item.id)}>
        <X size={18} strokeWidth={2} color={colors.sub} />
      </CardButton>
      <CardButton
        label={dayLabel || 'Дата'}
        look={dayLabel ? 'accentPill' : 'pill'}
        disabled={!canPublish}
        onPress={onPickDay}
      />
      <CardButton
        label={timeLabel || 'Время'}
        look={timeLabel ? 'accentPill' : 'pill'}
        disabled={!canPublish}
        onPress={onPickTime}
      />
      <CardSpacer />
      <CardButton
        label={item.status === 'failed' ? 'Повторить' : 'Отправить'}
        look="accent"
        disabled={!canPublish}
        onPress={onSend}
      />
      <CardButton label="Открыть запись" edge="right" onPress={() => actions.onPress(item)}>
        <ChevronRight size={18} strokeWidth={2} color={colors.sub} />
      </CardButton>
    </CardActions>
  );
}
