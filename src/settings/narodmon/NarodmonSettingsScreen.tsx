import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { toast } from '@/core/toast';
import { useRecordForm } from '@/drafts/useRecordForm';
import { LabelledField } from '@/ui/form/LabelledField';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { type Sensor, useDiscoverNarodmon, useSyncNarodmon } from '@/variables/narodmon';
import { explainSettingsError } from '../form/explainSettingsError';
import { SecretField } from '../SecretField';
import { NarodmonVariables } from './NarodmonVariables';
import {
  mergeNarodmon,
  type NarodmonFields,
  parseDevices,
  toNarodmonBody,
  toNarodmonFields,
} from './narodmonFields';

/** Connects sensors of the Narodmon network, whose readings can be put into posts as variables. */
export function NarodmonSettingsScreen({ onBack }: { onBack: () => void }) {
  const { bottom } = useScreenInsets();
  const { data: settings, dataUpdatedAt } = useSettings();
  const { mutateAsync } = useSaveSettings();
  const form = useRecordForm<NarodmonFields>(
    toNarodmonFields(settings),
    {
      merge: mergeNarodmon,
      save: async (_value, onto) =>
        toNarodmonFields(
          await mutateAsync((stored) => toNarodmonBody(onto(toNarodmonFields(stored)))),
        ),
      errorText: (error) =>
        isOutcomeUnknown(error)
          ? explainSettingsError(error)
          : `Ошибка сохранения. ${extractErrorMessage(error)}`,
      name: 'Народмон',
      isUnconfirmed: settings?.isUnconfirmed,
      draft: { kind: 'narodmon', isReady: settings !== undefined },
    },
    dataUpdatedAt,
  );
  const leave = useLeaveForm(form, onBack);
  const discovery = useDiscoverNarodmon();
  const [found, setFound] = useState<Sensor[]>([]);
  const { value, change } = form;

  function saveKey() {
    const isEmpty = value.apiKey.trim() === '';
    if (isEmpty && !settings?.narodmon_api_key) return toast.error('Введите ключ');
    const savedText = isEmpty ? 'API-ключ удалён' : 'API-ключ сохранён';
    void form.save({ fields: ['apiKey'], savedText });
  }

  function findSensors() {
    const devices = parseDevices(value.devices);
    if (devices.length === 0) return toast.error('Введите ID устройства');
    if (settings) void form.save({ fields: ['devices'], isQuiet: true });
    discovery.mutate(devices, { onSuccess: setFound });
  }

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Народмон" topic="narodmon" onBack={leave} />
      <KeyboardAwareScrollView
        bottomOffset={Spacing.xxxl}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: Spacing.xl + bottom }}
      >
        <SectionLabel>API-ключ</SectionLabel>
        <SettingsCard>
          <SecretField
            label="API-ключ"
            isLabelShown={false}
            placeholder="aB3dE5fG7hJ9k"
            max={255}
            stored={settings?.narodmon_api_key}
            value={value.apiKey}
            onChangeText={(apiKey) => change({ apiKey })}
            hint={'narodmon.ru → Профиль → Мои приложения → ключ\u00A0API'}
          />
          <AppButton
            title="Сохранить ключ"
            variant="secondary"
            disabled={!settings}
            onPress={saveKey}
          />
        </SettingsCard>

        <SectionLabel>Устройство</SectionLabel>
        <SettingsCard>
          <LabelledField
            label="ID устройства"
            isLabelShown={false}
            placeholder="12345 или 12345, 67890"
            max={255}
            // Unlike a number pad it has a comma.
            keyboardType="numeric"
            value={value.devices}
            onChangeText={(devices) => change({ devices })}
            hint={DEVICES_HINT}
          />
          <AppButton
            title="Найти датчики"
            // The service needs the saved key.
            loading={discovery.isPending || form.isSaving}
            onPress={findSensors}
          />
        </SettingsCard>

        <FoundSensors sensors={found} isReady={!form.isSaving} />
        <NarodmonVariables />
      </KeyboardAwareScrollView>
    </View>
  );
}

const DEVICES_HINT = `Число после D на странице прибора (D12345\u00A0→\u00A012345).
Несколько устройств — через запятую. S — это датчик, вводить не нужно.`;

type FoundSensorsProps = {
  sensors: readonly Sensor[];
  /** The devices are saved: the service synchronises those that it knows. */
  isReady: boolean;
};

/** The sensors that a search has found, until the page is closed. */
function FoundSensors({ sensors, isReady }: FoundSensorsProps) {
  const sync = useSyncNarodmon();
  if (sensors.length === 0) return null;
  return (
    <View>
      <SectionLabel>Найденные датчики</SectionLabel>
      <AppGroup>
        {sensors.map(({ id, name, type, value, unit }) => (
          <AppRow
            key={id}
            title={name || `Sensor ${id}`}
            subtitle={`ID: ${id} | Тип: ${type}`}
            right={<AppText tone="accent">{value === null ? '—' : `${value}${unit}`}</AppText>}
          />
        ))}
      </AppGroup>
      <View style={styles.action}>
        <AppButton
          title="Синхронизировать"
          variant="secondary"
          loading={sync.isPending || !isReady}
          onPress={() => sync.mutate()}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 }, action: { marginHorizontal: Spacing.lg } });
