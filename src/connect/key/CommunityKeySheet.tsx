import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { normalizeKeyInput } from '@/core/vkSetup/vkKeys';
import { pasteInto } from '@/ui/format/pasteInto';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { COMMUNITY_SETTINGS_PATH } from './communityKeyTexts';
import { KeyHowToCards } from './KeyHowToCards';
import type { CommunityKeyRow } from './useCommunityKeyRows';

const ADMIN_ONLY_TEXT =
  'Создать ключ может только администратор сообщества. Отправьте ему инструкцию и попросите помочь добавить ключ в Razude.';
const UNKNOWN_ROLE_TEXT = 'Если вы не администратор сообщества — попросите его:';

type Props = {
  group: CommunityKeyRow | null;
  /** What is typed in the field. */
  text: string;
  onChangeText: (text: string) => void;
  busy: boolean;
  error: string;
  onOpenVk: (group: CommunityKeyRow) => void;
  onShare: (group: CommunityKeyRow) => void;
  onSubmit: (group: CommunityKeyRow) => void;
  onClose: () => void;
};

/** Where a community's key is pasted and checked, or its administrator is asked for one. */
export function CommunityKeySheet({ group, onClose, ...form }: Props) {
  return (
    <ValueSheet value={group} onClose={onClose} snapPoints={['85%']} dismissible={!form.busy}>
      {(shown) => <KeyForm group={shown} {...form} />}
    </ValueSheet>
  );
}

type FormProps = Omit<Props, 'group' | 'onClose'> & { group: CommunityKeyRow };

function KeyForm({
  group,
  text,
  onChangeText,
  busy,
  error,
  onOpenVk,
  onShare,
  onSubmit,
}: FormProps) {
  const [isHowToOpen, setIsHowToOpen] = useState(false);
  const isEditor = group.role === 'editor';
  const askAdmin = (
    <AppButton
      title="Отправить инструкцию администратору"
      variant="secondary"
      disabled={busy}
      onPress={() => onShare(group)}
    />
  );
  return (
    <View style={styles.form}>
      <AppText variant="heading" accessibilityRole="header">
        {`Ключ сообщества ${quoteName(group.name)}`}
      </AppText>
      {isEditor ? (
        <>
          <AppText>{ADMIN_ONLY_TEXT}</AppText>
          {askAdmin}
        </>
      ) : (
        <>
          <AppButton
            title="Открыть сообщество ВК"
            variant="secondary"
            disabled={busy}
            onPress={() => onOpenVk(group)}
          />
          <AppText>{COMMUNITY_SETTINGS_PATH}</AppText>
          <AppText tone="sub">
            На телефоне ссылка может открыть только сообщество. Если нужного раздела нет — откройте
            «Как получить ключ» ниже.
          </AppText>
        </>
      )}
      <View style={styles.field}>
        <AppInput
          secureTextEntry
          accessibilityLabel="Ключ сообщества"
          placeholder={
            isEditor ? 'Вставить ключ, который прислал администратор' : 'Ключ сообщества'
          }
          value={text}
          onChangeText={(typed) => onChangeText(normalizeKeyInput(sanitizeText(typed)))}
          editable={!busy}
          style={styles.input}
        />
        <AppButton
          title="Вставить"
          variant="secondary"
          fullWidth={false}
          disabled={busy}
          onPress={() => void pasteInto(onChangeText, normalizeKeyInput)}
        />
      </View>
      {error !== '' && (
        <AppText tone="err" accessibilityRole="alert">
          {error}
        </AppText>
      )}
      <AppButton
        title="Проверить ключ"
        loading={busy}
        disabled={!text.trim()}
        onPress={() => onSubmit(group)}
      />
      <AppButton
        title={isHowToOpen ? 'Скрыть инструкцию' : 'Как получить ключ'}
        variant="secondary"
        expanded={isHowToOpen}
        onPress={() => setIsHowToOpen(!isHowToOpen)}
      />
      {isHowToOpen && <KeyHowToCards />}
      {group.role === 'unknown' && (
        <>
          <AppText>{UNKNOWN_ROLE_TEXT}</AppText>
          {askAdmin}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.md },
  field: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  input: { flexGrow: 1, flexBasis: 160, minWidth: 0 },
});
