import { Image } from 'expo-image';
import Plus from 'lucide-react-native/icons/plus';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import {
  isPhotoPending,
  MAX_PRODUCT_PHOTOS,
  type ProductForm,
  type ProductPhoto,
} from '@/drafts/media/productForm';
import { Labelled } from '@/ui/form/Labelled';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { Busy } from '@/ui/useBusy';
import { chooseFromGallery } from '../media/chooseFromGallery';
import type { ProductMaker } from './createProductMaker';

type Props = {
  form: ProductForm;
  groupId: string;
  maker: ProductMaker;
  disabled: boolean;
  picking: Busy;
};

/** The photos of a product. They are uploaded while the rest of the form is filled in. */
export function ProductPhotos({ form: { photos }, groupId, maker, disabled, picking }: Props) {
  const { colors, ink } = useAppTheme();
  const free = MAX_PRODUCT_PHOTOS - photos.length;

  const pick = () =>
    picking.run(async () => {
      const files = await chooseFromGallery('images', free);
      if (files.length > 0) await maker.addPhotos(files);
    });

  return (
    <Labelled label={`Фото товара (${photos.length}/${MAX_PRODUCT_PHOTOS})`}>
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.strip}
      >
        {photos.map((photo, index) => (
          <Photo
            key={photo.id}
            photo={photo}
            number={index + 1}
            isUploading={isPhotoPending(photo, groupId)}
            disabled={disabled}
            onRemove={() => maker.removePhoto(photo.id)}
            onRetry={() => maker.retryPhoto(photo.id)}
          />
        ))}
        {free > 0 && (
          <AppPress
            onPress={() => void pick()}
            disabled={disabled}
            busy={picking.isBusy}
            accessibilityLabel="Добавить фото товара"
            style={[styles.tile, styles.add, { borderColor: colors.border }]}
          >
            {picking.isBusy ? <ActivityIndicator color={ink.accent} /> : <AppIcon icon={Plus} />}
            <AppText variant="note">Фото</AppText>
          </AppPress>
        )}
      </ScrollView>
    </Labelled>
  );
}

type PhotoProps = {
  photo: ProductPhoto;
  number: number;
  isUploading: boolean;
  disabled: boolean;
  onRemove: () => void;
  onRetry: () => void;
};

function Photo({ photo, number, isUploading, disabled, onRemove, onRetry }: PhotoProps) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={[styles.tile, { backgroundColor: colors.g2 }]}>
      <Image source={photo.file.uri} contentFit="cover" style={StyleSheet.absoluteFill} />
      {isUploading && (
        <View style={[styles.veil, styles.middle]}>
          <ActivityIndicator color="#FFFFFF" accessibilityLabel={`Фото ${number} загружается`} />
        </View>
      )}
      {photo.error && (
        <AppPress
          onPress={onRetry}
          disabled={disabled}
          accessibilityLabel={`Повторить загрузку фото ${number}: ${photo.error}`}
          style={[styles.veil, styles.middle]}
        >
          <RotateCw size={20} color="#FFFFFF" />
        </AppPress>
      )}
      {number === 1 && (
        <View style={[styles.badge, { backgroundColor: fills.accent }]}>
          <AppText variant="tiny" tone="onAccent">
            Главное
          </AppText>
        </View>
      )}
      {!isUploading && (
        <AppPress
          onPress={onRemove}
          disabled={disabled}
          accessibilityLabel={`Убрать фото ${number}`}
          style={styles.remove}
        >
          <X size={14} color="#FFFFFF" />
        </AppPress>
      )}
    </View>
  );
}

const SIZE = 72;

const styles = StyleSheet.create({
  strip: { gap: Spacing.sm },
  tile: { width: SIZE, height: SIZE, borderRadius: Radius.md, overflow: 'hidden' },
  add: { alignItems: 'center', borderWidth: 1, borderStyle: 'dashed' },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.5)' },
  middle: { alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center' },
  remove: {
    position: 'absolute',
    top: 0,
    right: 0,
    alignItems: 'center',
    borderBottomLeftRadius: Radius.md,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
});
