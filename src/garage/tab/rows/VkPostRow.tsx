import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { CardAvatar } from '@/post/card/CardAvatar';
import { CardActions, CardButton } from '@/post/card/CardButton';
import { CardFrame } from '@/post/card/CardFrame';
import { CardHeader, cardStyles } from '@/post/card/CardHeader';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { postMedia } from '@/post/card/postMedia';
import { type QueuedVkPost, vkPostId } from '@/records/vkQueue';
import { contentTextLength } from '@/text/contentTextLength';
import { ContextMenu } from '@/ui/kit/ContextMenu';
import { StatusBadge } from '@/ui/kit/StatusBadge';
import { useContextMenu } from '@/ui/kit/useContextMenu';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatVkRowDate } from '@/ui/text/dateLabels';
import { FontSize } from '@/ui/tokens';

type Press = (post: QueuedVkPost) => void;

type Props = {
  post: QueuedVkPost;
  onApprove?: Press;
  onReject?: Press;
  onEdit?: Press;
  onDelete?: Press;
  onPress?: Press;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
  searchQuery?: string;
};

/** The card of a post that waits in VK: suggested by a reader, or postponed by VK's own timer. */
export function VkPostRow({ post, searchQuery, onOpenImage, onOpenRef, ...on }: Props) {
  const { colors } = useAppTheme();
  const isSuggested = post.source === 'suggested';
  const author = isSuggested ? post.from_name : '';
  const groupName = post.group_name ?? 'G';
  const date = formatVkRowDate(post.date);
  const { onPress } = on;

  return (
    <CardFrame stripColor={isSuggested ? '#ef4444' : '#22c55e'}>
      <CardHeader
        avatar={
          <CardAvatar name={author || groupName} photo={(author && post.from_photo) || undefined} />
        }
        title={author || post.group_name}
        subtitle={
          <Text numberOfLines={1} style={[cardStyles.subtitle, { color: colors.sub }]}>
            {[author && post.group_name, date].filter(Boolean).join(' · ')}
          </Text>
        }
        badges={<StatusBadge status={isSuggested ? 'vk_suggested' : 'vk_postponed'} />}
        end={isSuggested && on.onEdit && <EditMenu onEdit={() => on.onEdit?.(post)} />}
        onPress={onPress && (() => onPress(post))}
      />
      <View style={cardStyles.body}>
        {contentTextLength(post.text) > 0 ? (
          <CardText
            owner={vkPostId(post)}
            text={post.text}
            searchQuery={searchQuery}
            onOpenRef={onOpenRef}
          />
        ) : (
          <Text style={[styles.noText, { color: colors.sub }]}>(нет текста)</Text>
        )}
        <MediaTiles media={postMedia(post.attachments)} countsCovered onOpenImage={onOpenImage} />
      </View>
      {isSuggested ? (
        <Foot
          left={{ label: 'Отклонить', look: 'plain', press: on.onReject }}
          right={{ label: 'Одобрить', look: 'accent', press: on.onApprove }}
          post={post}
        />
      ) : (
        <Foot
          left={{ label: 'Изменить', look: 'accent', press: on.onEdit }}
          right={{ label: 'Удалить', look: 'danger', press: on.onDelete }}
          post={post}
        />
      )}
    </CardFrame>
  );
}

type Choice = { label: string; look: 'plain' | 'accent' | 'danger'; press?: Press };

function Foot({ left, right, post }: { left: Choice; right: Choice; post: QueuedVkPost }) {
  const { colors } = useAppTheme();
  const choices = [left, right].filter(({ press }) => press);
  if (choices.length === 0) return <View style={styles.end} />;
  return (
    <CardActions>
      {choices.map(({ label, look, press }, index) => (
        <View key={label} style={styles.choice}>
          {index > 0 && <Text style={{ color: colors.dim }}>·</Text>}
          <CardButton
            label={label}
            look={look}
            edge={index === 0 ? 'left' : undefined}
            onPress={() => press?.(post)}
          />
        </View>
      ))}
    </CardActions>
  );
}

function EditMenu({ onEdit }: { onEdit: () => void }) {
  const { colors } = useAppTheme();
  const { menuRef, openMenu, closeMenu, menuProps } = useContextMenu();
  const edit = () => {
    closeMenu();
    onEdit();
  };
  return (
    <View ref={menuRef} collapsable={false}>
      <Pressable
        onPress={() => openMenu([{ label: 'Редактировать', onPress: edit }])}
        hitSlop={10}
        accessibilityRole="button"
        accessibilityLabel="Ещё"
        style={({ pressed }) => pressed && styles.pressed}
      >
        <EllipsisVertical size={18} strokeWidth={2} color={colors.sub} />
      </Pressable>
      <ContextMenu {...menuProps} />
    </View>
  );
}

const styles = StyleSheet.create({
  noText: { fontSize: FontSize.body },
  end: { height: 12 },
  choice: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  pressed: { opacity: 0.6 },
});
