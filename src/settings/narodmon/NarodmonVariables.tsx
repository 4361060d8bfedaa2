/*
 * Lists the variables whose source is 'narodmon' and lets the user sync, rename and delete them.
 * The list comes from a query shared with other kinds of variables, so it is filtered here on each
 * render. A row only reports that its name was pressed: which variable is being renamed is kept in
 * this component, and one sheet below the list serves all rows. Loading, failure, an empty list
 * and a filled list each have their own branch in the markup.
 */
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { Variable } from '@/records/variables';
import { FormSheet } from '@/ui/form/FormSheet';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';
import { toToken } from '@/variables/fillVariables';
import { useSyncNarodmon } from '@/variables/narodmon';
import { useUpdateVariable, useVariablesList } from '@/variables/variables';
import { SensorVariable } from './SensorVariable';

/** The variables that are read from sensors. */
export function NarodmonVariables() {
  // `data` stays undefined until something has loaded. The skeleton needs both `data` and `error`
  // to be missing, and the banner appears only when there are no rows to show, so a failed refetch
  // leaves rows that are already loaded on the screen without a message.
  const { data, error, refetch } = useVariablesList();
  const sync = useSyncNarodmon();
  // Holds the variable object itself, not its id. A refetch that brings new objects therefore
  // leaves the open sheet and the text typed in it alone. Null means that nothing is being
  // renamed.
  const [renamed, setRenamed] = useState<Variable | null>(null);
  const variables = data?.filter(({ source }) => source === 'narodmon') ?? [];
  return (
    <>
      <SectionLabel
        action={
          variables.length > 0 && (
            <IconButton
              icon={RefreshCw}
              label="Синхронизировать датчики"
              tone="accent"
              busy={sync.isPending}
              onPress={() => sync.mutate()}
              style={styles.sync}
            />
          )
        }
      >
        {`Переменные (${variables.length})`}
      </SectionLabel>
      {!data && !error && <ListSkeleton />}
      {variables.length === 0 && error && (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />
      )}
      {data && !error && variables.length === 0 && (
        <SettingsCard>
          <AppText tone="sub">Нет переменных. Найдите датчики и синхронизируйте.</AppText>
        </SettingsCard>
      )}
      {variables.length > 0 && (
        <>
          <AppGroup>
            {variables.map((variable) => (
              <SensorVariable
                key={variable.id}
                variable={variable}
                onRename={() => setRenamed(variable)}
              />
            ))}
          </AppGroup>
          <SettingsCard>
            <AppText weight="semibold">Как использовать</AppText>
            <AppText tone="sub">
              {`Вставляйте переменные в текст поста, закрепа или обложки. Например: «${toToken('температура_улица')}» будет заменено на текущее значение при публикации.`}
            </AppText>
          </SettingsCard>
        </>
      )}
      <RenameSheet variable={renamed} onClose={() => setRenamed(null)} />
    </>
  );
}

/**
 * Stays mounted while the list is on screen, also when `variable` is null, so its state outlives
 * one renaming and has to be reset by hand.
 */
function RenameSheet({ variable, onClose }: { variable: Variable | null; onClose: () => void }) {
  const { mutateAsync: rename } = useUpdateVariable();
  // Remembers which `variable` the typed text belongs to, so that a change of the prop can be
  // noticed during render.
  const [shown, setShown] = useState(variable);
  const [typed, setTyped] = useState('');
  // Setting state during render makes React render again at once, before the old text can be seen.
  // Null is recorded too: closing the sheet and opening it for the same variable counts as a
  // change, so an abandoned text is replaced by the current name. On closing, the text itself is
  // left as it is.
  if (variable !== shown) {
    setShown(variable);
    if (variable) setTyped(variable.name);
  }
  // The user sees the name in braces and may type them too, but they belong to the token.
  const name = typed.replace(/[{}]/g, '').trim();
  // The button compares the cleaned name, while `isChanged` compares the raw text. With the old
  // name "улица", typing "{улица}" counts as a change but cannot be submitted, because the name
  // comes out the same; "{}" comes out empty and is refused too.
  return (
    <FormSheet
      value={variable}
      onClose={onClose}
      title={(opened) => `Переименовать ${toToken(opened.name)}`}
      submit="Переименовать"
      disabled={!name || name === variable?.name}
      isChanged={typed !== variable?.name}
      onSubmit={({ id, name: before }) => rename({ id, name, before })}
    >
      {(opened, isBusy) => (
        <LabelledField
          label="Новое имя"
          max={100}
          value={typed}
          onChangeText={setTyped}
          editable={!isBusy}
          autoCapitalize="none"
          autoCorrect={false}
          hint={`Прежнее имя перестанет работать: в постах, которые ещё не вышли, в закрепе и на обложке «${toToken(opened.name)}» придётся заменить.`}
        />
      )}
    </FormSheet>
  );
}

const styles = StyleSheet.create({
  // Makes the heading neither higher nor narrower than its icon.
  sync: { marginVertical: -Spacing.md, marginRight: -9 },
});
