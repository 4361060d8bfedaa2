import { View } from 'react-native';
import { useStore } from 'zustand';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { type TeamWorkspace, TeamWorkspaceSchema } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { loadTeamWorkspaces } from '@/team/data/teamQueries';
import { useSentForm } from '@/team/data/useSentForm';
import type { TeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { teamStyles } from '@/team/kit/teamStyles';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';

type Props = {
  client: TeamClient;
  task: TeamTask;
  /** Loads the list of teams again and opens the new one. */
  onCreated: (team: TeamWorkspace) => Promise<unknown>;
};

type Fields = { name: string };

/** The form for a team of the user's own. */
export function NewTeam(props: Props) {
  const form = usePersistedForm<Fields>('team', 'new', () => ({ name: '' }));
  return form && <Form {...props} form={form} />;
}

function Form({ client, task, onCreated, form }: Props & { form: PersistedForm<Fields> }) {
  const name = useStore(form.store, (fields) => fields.name);
  const emptyOnceSent = useSentForm(form);
  // Also for a press before the page was left and opened again.
  const isCreating = teams.useStatus('team') !== undefined;

  const create = () =>
    task.change('Команда не создана', async () => {
      const wanted = name.trim();
      const { team, isReplied } = await createTeam(client, wanted);
      if (!isReplied && team.name !== wanted) {
        toast.info(
          `Команда ${quoteName(team.name)} уже создана. Чтобы создать ещё одну, нажмите ещё раз`,
        );
        return;
      }
      await emptyOnceSent({ name });
      await onCreated(team);
    });

  return (
    <View>
      <TeamSection title="Новая команда">
        <TeamHint>
          Потом подключите сообщества и пригласите коллег. Ваши личные записи останутся личными.
        </TeamHint>
        <AppInput
          nested
          value={name}
          onChangeText={(text) => form.change({ name: sanitizeText(text) })}
          placeholder="Название, например «Редакция»"
          autoCapitalize="sentences"
          maxLength={100}
          style={teamStyles.row}
        />
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton
          title="Создать команду"
          onPress={() => void create()}
          disabled={name.trim() === ''}
          loading={task.busy || isCreating}
        />
      </View>
    </View>
  );
}

const teams = createOnceRunner('new_teams');

/**
 * Creates a team, or returns the one that an earlier try has created although its reply was lost. That one can have
 * another name, and a team can't be renamed.
 */
async function createTeam(client: TeamClient, name: string) {
  let reply: TeamWorkspace | undefined;
  const team = await teams.create('team', {
    async send() {
      reply = await client.request('post', '/team/workspaces', TeamWorkspaceSchema, { name });
      return reply;
    },
    load: () => loadTeamWorkspaces(client),
    body: name,
    // Not by its name, which the service may have spelled in its own way.
    isCreatedFrom: (each) => each.role === 'owner',
  });
  return { team, isReplied: team === reply };
}
