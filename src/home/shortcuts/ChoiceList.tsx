import { StyleSheet } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  /** Undefined until they are loaded. */
  choices: readonly { id: string; title: string; subtitle?: string }[] | undefined;
  query?: { error: Error | null; refetch: () => Promise<unknown> };
  chosen: string;
  disabled: boolean;
  onChoose: (id: string) => void;
  /** Shown if there is nothing to choose from. */
  empty: string;
};

/** Chooses the parser, template or community of a shortcut. */
export function ChoiceList({ title, choices, query, chosen, disabled, onChoose, empty }: Props) {
  return (
    <>
      <SectionLabel>{title}</SectionLabel>
      {!choices &&
        (query?.error ? (
          <ErrorBanner
            message={extractErrorMessage(query.error)}
            onRetry={() => void query.refetch()}
          />
        ) : (
          <ListSkeleton />
        ))}
      {choices?.length === 0 && (
        <AppText tone="sub" style={styles.empty}>
          {empty}
        </AppText>
      )}
      {choices && choices.length > 0 && (
        <AppGroup>
          {choices.map((choice) => (
            <AppRow
              key={choice.id}
              title={choice.title}
              subtitle={choice.subtitle}
              isChosen={choice.id === chosen}
              disabled={disabled}
              onPress={() => onChoose(choice.id)}
            />
          ))}
        </AppGroup>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  empty: { marginHorizontal: Spacing.lg, fontStyle: 'italic' },
});
