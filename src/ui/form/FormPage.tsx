import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { Spacing } from '@/ui/tokens';
import { StickySaveBar } from './StickySaveBar';

type Props = Omit<ComponentProps<typeof StickySaveBar>, 'stays'> & { children: ReactNode };

/** The fields of a `useRecordForm` above "Сохранить", which always shows. */
export const FormPage = ({ children, ...bar }: Props) => (
  <KeyboardScreen endsInBar>
    <ScrollView
      style={styles.fill}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.content}
    >
      {children}
    </ScrollView>
    <StickySaveBar stays {...bar} />
  </KeyboardScreen>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingBottom: Spacing.xxxl },
});
