import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getVisibleText } from '@/text/parseContentText';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { SearchField } from '@/ui/kit/SearchField';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { QueryList } from '@/ui/list/QueryList';
import { Spacing } from '@/ui/tokens';
import type { Inbox } from '../data/inbox';
import { isSearched, useSearchMessages } from '../data/searchMessages';

type Props = { inbox: Inbox; peerId: number; onClose: () => void };

/** Finds messages of one conversation by their text. */
export function ChatSearchBar({ inbox, peerId, onClose }: Props) {
  const { top } = useScreenInsets();
  const [query, setQuery] = useState('');
  const found = useSearchMessages(inbox, peerId, query);
  return (
    <KeyboardScreen style={[styles.fill, { paddingTop: top }]}>
      <SearchField
        label="Поиск по диалогу"
        query={query}
        onChange={setQuery}
        onClose={onClose}
        style={styles.field}
      />
      {isSearched(query) && (
        <QueryList
          query={found}
          items={found.data ?? []}
          order={query}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item: { text, date } }) => (
            <View style={styles.row}>
              <AppText variant="row" numberOfLines={3}>
                {getVisibleText(text)}
              </AppText>
              <AppText variant="note" tone="sub">
                {formatDate(new Date(date * 1000), 'd MMM, HH:mm')}
              </AppText>
            </View>
          )}
          empty={{ title: 'Ничего не найдено' }}
        />
      )}
    </KeyboardScreen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  field: { marginHorizontal: Spacing.lg, marginVertical: Spacing.sm },
  row: { gap: 2, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
