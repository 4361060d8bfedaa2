import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isBlankProduct, type ProductForm, toNewProduct } from '@/drafts/media/productForm';
import { FormSheet } from '@/ui/form/FormSheet';
import { Labelled } from '@/ui/form/Labelled';
import { LabelledField } from '@/ui/form/LabelledField';
import { LongField } from '@/ui/form/LongField';
import { AppChip } from '@/ui/kit/AppChip';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { type Busy, useBusy } from '@/ui/useBusy';
import type { CommunityApi, PostCommunity } from '../media/CommunityApi';
import type { ProductMaker } from './createProductMaker';
import { ProductPhotos } from './ProductPhotos';

type Props = {
  /** The sheet is open while there is one. */
  form: ProductForm | undefined;
  change: (changes: Partial<ProductForm>) => void;
  community: PostCommunity;
  maker: ProductMaker;
  /** False if the user has cancelled. */
  onSubmit: () => Promise<boolean>;
};

/** The form of a new product in the community's market. */
export function MarketConstructor({ form, change, community, maker, onSubmit }: Props) {
  const groupId = community.groupId ?? '';
  const picking = useBusy();
  return (
    <FormSheet
      value={form}
      onClose={maker.clear}
      title={() => 'Создать товар'}
      submit="Добавить товар"
      busyTitle="Создание..."
      canCancel
      disabled={!form || picking.isBusy || !toNewProduct(form, groupId)}
      isChanged={picking.isBusy || (form && !isBlankProduct(form))}
      onSubmit={onSubmit}
    >
      {(shown, isBusy) => (
        <Fields
          form={shown}
          isBusy={isBusy}
          change={change}
          groupId={groupId}
          api={community.api}
          maker={maker}
          picking={picking}
        />
      )}
    </FormSheet>
  );
}

type FieldsProps = {
  form: ProductForm;
  isBusy: boolean;
  change: (changes: Partial<ProductForm>) => void;
  groupId: string;
  api: CommunityApi;
  maker: ProductMaker;
  picking: Busy;
};

function Fields({ form, isBusy, change, groupId, api, maker, picking }: FieldsProps) {
  return (
    <>
      <LabelledField
        label="Название"
        value={form.name}
        onChangeText={(name) => change({ name })}
        placeholder="Название товара"
        autoCapitalize="sentences"
        autoCorrect
        max={100}
        editable={!isBusy}
        nested={false}
      />
      <LongField
        label="Описание"
        value={form.description}
        onChangeText={(description) => change({ description })}
        placeholder="Описание товара"
        multiline
        numberOfLines={3}
        max={4096}
        editable={!isBusy}
        style={styles.description}
      />
      <LabelledField
        label="Цена (RUB)"
        value={form.price}
        onChangeText={(price) => change({ price })}
        placeholder="0"
        inputMode="decimal"
        max={15}
        editable={!isBusy}
        nested={false}
      />
      <ProductPhotos
        form={form}
        groupId={groupId}
        maker={maker}
        disabled={isBusy}
        picking={picking}
      />
      <Categories
        api={api}
        groupId={groupId}
        chosen={form.categoryId}
        disabled={isBusy}
        onChoose={(categoryId) => change({ categoryId })}
      />
    </>
  );
}

type CategoriesProps = {
  api: CommunityApi;
  groupId: string;
  chosen?: number;
  disabled: boolean;
  onChoose: (id: number) => void;
};

function Categories({ api, groupId, chosen, disabled, onChoose }: CategoriesProps) {
  const { ink } = useAppTheme();
  const query = useQuery({
    queryKey: ['market-categories', groupId],
    queryFn: api.marketCategories,
    // An empty list would keep the form from being sent until it is stale.
    staleTime: 0,
    meta: { silent: true },
  });
  const first = query.data?.[0]?.id;
  const isUnchosen = chosen === undefined && first !== undefined;
  const chooseFirst = useEffectEvent(() => onChoose(first as number));
  useEffect(() => {
    if (isUnchosen) chooseFirst();
  }, [isUnchosen]);

  return (
    <Labelled label="Категория">
      {query.data ? (
        <FlatList
          horizontal
          data={query.data}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item: { id, name } }) => (
            <AppChip
              label={name}
              active={id === chosen}
              disabled={disabled}
              onPress={() => onChoose(id)}
            />
          )}
          extraData={[chosen, disabled]}
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.chips}
        />
      ) : query.isError ? (
        <View>
          <AppText variant="note" tone="err" accessibilityRole="alert">
            {extractErrorMessage(query.error)}
          </AppText>
          <AppLink title="Повторить" onPress={() => void query.refetch()} />
        </View>
      ) : (
        <ActivityIndicator color={ink.accent} style={styles.loading} />
      )}
    </Labelled>
  );
}

const styles = StyleSheet.create({
  description: { minHeight: 84 },
  chips: { gap: Spacing.sm },
  loading: { alignSelf: 'flex-start' },
});
