/*
 * Renders one community as a row with its name, a status line and, while its key is neither stored
 * nor declined, two actions. The row keeps no state of its own: it picks texts from `row` and
 * `request` and reports taps through the callbacks. A running request takes the place of the
 * status text, so progress appears where the result will be read.
 */
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import type { CommunityKeyRow } from './useCommunityKeyRows';

type Props = {
  row: CommunityKeyRow;
  /** The running request for this community. */
  request: 'check' | 'save' | null;
  /**
   * Covers both actions. The step sets it while a request runs for any community, not just this
   * one.
   */
  disabled: boolean;
  onGetKey: () => void;
  onSkip: () => void;
};

export function CommunityKeyStatus({ row, request, disabled, onGetKey, onSkip }: Props) {
  const { name, hasKey, skipped, role } = row;
  return (
    <View style={styles.row}>
      <View>
        <AppText variant="row">{name}</AppText>
        <AppText variant="note" tone={hasKey ? 'ok' : 'sub'}>
          {request ? REQUEST_TEXTS[request] : describeStatus(row)}
        </AppText>
      </View>
      {!hasKey && !skipped && (
        <View style={styles.actions}>
          <AppButton
            title={role === 'editor' ? 'Вставить ключ' : 'Получить ключ'}
            variant="secondary"
            fullWidth={false}
            disabled={disabled}
            onPress={onGetKey}
          />
          <AppLink
            title="Не нужно"
            tone="sub"
            accessibilityLabel={`Не нужно в ${quoteName(name)}`}
            disabled={disabled}
            onPress={onSkip}
            style={styles.skip}
          />
        </View>
      )}
    </View>
  );
}

const REQUEST_TEXTS = { check: 'Проверяем…', save: 'Сохраняем…' };

/**
 * The order decides: a stored key wins over a declined one, so a row with both flags set reads
 * «Ключ получен». The role matters only when neither is set.
 */
function describeStatus({ hasKey, skipped, role }: CommunityKeyRow) {
  if (hasKey) return 'Ключ получен';
  if (skipped) return 'Не нужно';
  return role === 'editor' ? 'Ключ может получить только администратор сообщества' : 'Ключа нет';
}

const styles = StyleSheet.create({
  row: { gap: Spacing.md, padding: Spacing.lg },
  actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.lg },
  skip: { alignSelf: 'center' },
});
