import { Image } from 'expo-image';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import { chooseFromGallery } from '@/post/media/chooseFromGallery';
import { copyFile } from '@/post/media/copyFile';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppRow } from '@/ui/kit/AppRow';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { Busy } from '@/ui/useBusy';
import { useImageViewer } from '@/ui/useImageViewer';

type Props = {
  address: string | null;
  isUploading: boolean;
  picking: Busy;
  onPick: (picture: DraftUpload) => void;
  onRemove: () => void;
};

/** The picture of the greetings. */
export function ImageRow({ address, isUploading, picking, onPick, onRemove }: Props) {
  const { ink } = useAppTheme();
  const viewer = useImageViewer();
  const url = resolveUrl(address);
  const isBusy = isUploading || picking.isBusy;

  const pick = () =>
    picking.run(async () => {
      const [file] = await chooseFromGallery('images', 1, 0.9);
      if (file) onPick({ ...(await copyFile(file)), kind: 'photo', position: 0 });
    });

  return (
    <>
      <AppGroup>
        {url && (
          <AppPress
            onPress={() => viewer.open([url])}
            accessibilityLabel="Открыть картинку"
            style={styles.preview}
          >
            <Image source={url} contentFit="contain" style={styles.picture} />
          </AppPress>
        )}
        <AppRow
          title={address ? 'Заменить картинку' : 'Выбрать картинку'}
          subtitle={address ? undefined : 'Без картинки пост выйдет только текстом'}
          left={<AppIcon icon={ImagePlus} tone="accent" />}
          right={isBusy && <ActivityIndicator size="small" color={ink.sub} />}
          disabled={isBusy}
          onPress={() => void pick()}
        />
        {address && !isBusy && (
          <AppRow
            title="Убрать картинку"
            tone="err"
            left={<AppIcon icon={Trash2} tone="err" />}
            onPress={onRemove}
          />
        )}
      </AppGroup>
      <ImageViewer {...viewer.shown} />
    </>
  );
}

const styles = StyleSheet.create({
  preview: { width: '100%', aspectRatio: 16 / 9 },
  picture: { flex: 1 },
});
