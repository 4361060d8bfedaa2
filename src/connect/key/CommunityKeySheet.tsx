import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { normalizeKeyInput } from '@/core/shares/vkKeys';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { pasteInto } from '@/ui/text/pasteInto';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';
import type { CommunityKeyRow } from './CommunityKeyRow';
import { COMMUNITY_SETTINGS_PATH } from './communityKeyTexts';
import { KeyHowToCards } from './KeyHowToCards';

const ADMIN_ONLY_TEXT =
  'Создать ключ может только администратор сообщества. Отправьте ему инструкцию и попросите помочь добавить ключ в Razude.';
const UNKNOWN_ROLE_TEXT = 'Если вы не администратор сообщества — попросите его:';

type Props = {
  ref: Ref<BottomSheetHandle>;
  group: CommunityKeyRow | null;
  busy: boolean;
  error: string;
  onOpenVk: () => void;
  onShare: () => void;
  onSubmit: (text: string) => void;
  onDismiss: () => void;
};

/** Takes a community's key, or asks its administrator for it. */
export function CommunityKeySheet({ ref, group, onDismiss, ...form }: Props) {
  return (
    <AppBottomSheet
      ref={ref}
      snapPoints={['85%']}
      enableDynamicSizing={false}
      dismissible={!form.busy}
      onDismiss={onDismiss}
    >
      {group && <KeyForm key={group.id} group={group} {...form} />}
    </AppBottomSheet>
  );
}

type FormProps = Omit<Props, 'ref' | 'group' | 'onDismiss'> & { group: CommunityKeyRow };

function KeyForm({ group, busy, error, onOpenVk, onShare, onSubmit }: FormProps) {
  const [key, setKey] = useState('');
  const [isHowToOpen, setIsHowToOpen] = useState(false);
  const isEditor = group.role === 'editor';
  const askAdmin = (
    <AppButton
      title="Отправить инструкцию администратору"
      variant="secondary"
      disabled={busy}
      onPress={onShare}
    />
  );
  return (
    <View style={styles.form}>
      <AppText variant="heading" accessibilityRole="header">
        {`Ключ сообщества «${group.name}»`}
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
            onPress={onOpenVk}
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
          value={key}
          onChangeText={(text) => setKey(normalizeKeyInput(sanitizeText(text)))}
          editable={!busy}
          style={styles.input}
        />
        <AppButton
          title="Вставить"
          variant="secondary"
          fullWidth={false}
          disabled={busy}
          onPress={() => void pasteInto(setKey, normalizeKeyInput)}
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
        disabled={!key.trim()}
        onPress={() => onSubmit(key)}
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
  field: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  input: { flex: 1 },
});
