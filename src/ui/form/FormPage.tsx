import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { Spacing } from '@/ui/tokens';
import { StickySaveBar } from './StickySaveBar';

type Props = { form: ComponentProps<typeof StickySaveBar>['form']; children: ReactNode };

/** The fields of a `useRecordForm` above "Сохранить", which always shows. */
export const FormPage = ({ form, children }: Props) => (
  <KeyboardScreen endsInBar>
    <ScrollView
      style={styles.fill}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.content}
    >
      {children}
    </ScrollView>
    <StickySaveBar stays form={form} />
  </KeyboardScreen>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingBottom: Spacing.xxxl },
});
