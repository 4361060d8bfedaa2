/*
 * Draws the gallery's pictures as thumbnails and, below them, an editable row for each sticker
 * placed on the cover. The placements live in the form's store: a thumbnail or a row reports a
 * change, which is applied to the store's current list and written back with form.change, and the
 * subscription then redraws the card. The pictures come from a separate query and are matched to
 * the placements by sticker_id. Uploading is left to the caller, which passes in the handler and
 * the busy state.
 */
import { Image } from 'expo-image';
import Plus from 'lucide-react-native/icons/plus';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useFontScale } from '@/platform/screen/fontScale';
import { Labelled } from '@/ui/form/Labelled';
import { AppCard } from '@/ui/kit/AppCard';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CardSubject } from '@/ui/kit/CardSubject';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Radius, Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import {
  createPlacement,
  moveEntry,
  removeEntry,
  replaceEntry,
  type StickerPlacement,
} from './coverDesign';
import { DirectionPad } from './DirectionPad';
import { MoveButtons } from './MoveButtons';
import { type GallerySticker, useStickerGallery } from './stickerGallery';
import type { CoverForm } from './useCoverForm';

/**
 * Compared with all placements, also those that an upload has added: with five on the cover, a
 * press on a thumbnail does nothing.
 */
const MAX_FROM_GALLERY = 5;

/**
 * The number goes into scale_pct as it is, so the chip "150%" stores 150. A new placement has 100,
 * which is among the choices.
 */
const scales = [25, 50, 75, 100, 150, 200].map((value) => ({ value, label: `${value}%` }));

const layers = [
  { value: 'below', label: 'Под текстом' },
  { value: 'above', label: 'Над текстом' },
];

/**
 * The message names every place because a yes does two things: it takes the placement out of this
 * design and deletes the picture from the gallery that the account's communities share.
 */
const REMOVE_QUESTION = {
  title: 'Удалить стикер?',
  message: 'Он исчезнет из этого оформления, из вашей галереи и из оформлений других сообществ.',
  yes: 'Удалить',
  isDestructive: true,
};

type Props = { form: CoverForm; isUploading: boolean; onUpload: () => void };

/** The account's stickers, and those on the cover. */
export function StickerEditor({ form, isUploading, onUpload }: Props) {
  const placements = useStore(form.store, ({ stickers }) => stickers);
  const { stickers: gallery, remove } = useStickerGallery();
  const ask = useConfirm();

  // Reads the list from the store at the time of the change, not from the last render. The
  // question before a removal can stay open for a while, and a sticker whose upload ends meanwhile
  // would be lost if an older list were written back.
  const setPlacements = (change: (placements: StickerPlacement[]) => StickerPlacement[]) =>
    form.change({ stickers: change(form.store.getState().stickers) });
  const isPlaced = (id: string) => placements.some(({ sticker_id }) => sticker_id === id);

  return (
    <AppCard>
      <View style={styles.line}>
        <AppText variant="heading" accessibilityRole="header" aria-level={2} style={styles.fill}>
          Стикеры
        </AppText>
        <IconButton icon={Plus} label="Загрузить стикер" busy={isUploading} onPress={onUpload} />
      </View>
      {gallery.length > 0 && (
        <View style={styles.gallery}>
          {gallery.map((sticker, index) => (
            <Thumbnail
              key={sticker.sticker_id}
              sticker={sticker}
              label={`Стикер ${index + 1}`}
              isPlaced={isPlaced(sticker.sticker_id)}
              onPress={() => {
                const isFull = placements.length >= MAX_FROM_GALLERY;
                // A press only adds, and says nothing when it is ignored. With four placements it
                // makes a fifth; a sticker that is already placed is not added again.
                if (isFull || isPlaced(sticker.sticker_id)) return;
                setPlacements((all) => [...all, createPlacement(sticker.sticker_id)]);
              }}
            />
          ))}
        </View>
      )}
      {placements.map((placement, index) => (
        <CardSubject
          // biome-ignore lint/suspicious/noArrayIndexKey: a sticker can be placed twice.
          key={index}
          value={`стикер ${index + 1}`}
        >
          <Placement
            placement={placement}
            sticker={gallery.find(({ sticker_id }) => sticker_id === placement.sticker_id)}
            isFirst={index === 0}
            isLast={index === placements.length - 1}
            onUpdate={(changes) => setPlacements((all) => replaceEntry(all, index, changes))}
            onMove={(step) => setPlacements((all) => moveEntry(all, index, step))}
            onRemove={() =>
              ask(REMOVE_QUESTION, () => {
                setPlacements((all) => removeEntry(all, index));
                // Not awaited, so the row disappears at once. A failed request is swallowed inside
                // remove, which refreshes the gallery either way; the sticker then remains as a
                // thumbnail that can be placed again.
                void remove(placement.sticker_id);
              })
            }
          />
        </CardSubject>
      ))}
    </AppCard>
  );
}

type ThumbnailProps = {
  sticker: GallerySticker;
  label: string;
  isPlaced: boolean;
  onPress: () => void;
};

/**
 * The outer size is the same with either border, so marking a sticker as placed takes the extra
 * width from the picture and doesn't shift the grid.
 */
function Thumbnail({ sticker, label, isPlaced, onPress }: ThumbnailProps) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={label}
      aria-selected={isPlaced}
      style={[
        styles.thumbnail,
        isPlaced
          ? { borderColor: colors.accent, borderWidth: 2 }
          : { borderColor: colors.border, borderWidth: 1 },
      ]}
    >
      <StickerImage sticker={sticker} />
    </AppPress>
  );
}

/**
 * Fills its parent, which therefore has to set the size: 56 in the gallery, 32 in a row. Rows are
 * keyed by index, so after a move or a removal the same view can get another sticker; the changed
 * recyclingKey clears the old picture instead of leaving it until the new one has loaded.
 */
const StickerImage = ({ sticker: { sticker_id, image_b64 } }: { sticker: GallerySticker }) => (
  <Image
    source={`data:image/png;base64,${image_b64}`}
    recyclingKey={String(sticker_id)}
    contentFit="contain"
    style={styles.fill}
  />
);

type PlacementProps = {
  placement: StickerPlacement;
  /** Undefined when the gallery doesn't have it. */
  sticker: GallerySticker | undefined;
  /**
   * Both are true for a single placement, which then gets no move buttons at all.
   */
  isFirst: boolean;
  isLast: boolean;
  /**
   * Takes only the fields that change, as replaceEntry merges them into the entry: { scale_pct:
   * 150 } leaves the position and the layer alone.
   */
  onUpdate: (changes: Partial<StickerPlacement>) => void;
  onMove: (step: number) => void;
  onRemove: () => void;
};

/**
 * Keeps no state of its own: each control reports its change upwards, and the row shows it when
 * the new placement comes back through the props. Without a sticker from the gallery only the
 * picture is left out, so the placement can still be moved or removed.
 */
function Placement({
  placement,
  sticker,
  isFirst,
  isLast,
  onUpdate,
  onMove,
  onRemove,
}: PlacementProps) {
  const { colors } = useAppTheme();
  // A new placement reads "50% × 50% (100%)".
  const { x_pct, y_pct, scale_pct, layer } = placement;
  return (
    <View style={[styles.placement, { borderColor: colors.border }]}>
      <View style={styles.line}>
        {sticker && (
          <View style={styles.small}>
            <StickerImage sticker={sticker} />
          </View>
        )}
        <AppText variant="note" tone="sub" style={[styles.fill, styles.mono]}>
          {`${x_pct}% × ${y_pct}% (${scale_pct}%)`}
        </AppText>
        {!(isFirst && isLast) && <MoveButtons isFirst={isFirst} isLast={isLast} onMove={onMove} />}
        <IconButton
          icon={Trash2}
          tone="sub"
          label="Удалить"
          onPress={onRemove}
          style={styles.bin}
        />
      </View>
      <View style={styles.place}>
        <DirectionPad place={placement} onMove={onUpdate} />
        <View style={[styles.layers, { minWidth: 112 * useFontScale() }]}>
          <ChipChoice
            options={layers}
            chosen={layer}
            onChoose={(chosen) => onUpdate({ layer: chosen })}
          />
        </View>
      </View>
      <Labelled label="Масштаб">
        <ChipChoice
          options={scales}
          chosen={scale_pct}
          onChoose={(chosen) => onUpdate({ scale_pct: chosen })}
        />
      </Labelled>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  gallery: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  thumbnail: { width: 56, height: 56, padding: 4, borderRadius: Radius.md },
  placement: { gap: Spacing.md, padding: Spacing.md, borderWidth: 1, borderRadius: Radius.md },
  small: { width: 32, height: 32 },
  bin: { marginRight: -Spacing.sm },
  mono: { fontFamily: FontFamily.mono },
  place: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.md },
  layers: { flex: 1 },
});
