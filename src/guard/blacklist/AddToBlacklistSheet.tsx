import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isTemporaryFailure } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import type { BanTerm } from '@/records/settings/guard';
import { LabelledField } from '@/ui/form/LabelledField';
import { useProblem } from '@/ui/form/useProblem';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { BanOffer } from '../data/BanOffer';
import { BanTermChips } from '../data/BanTermChips';
import { useBan } from '../data/bans';
import { confirmBan, DEFAULT_BAN_TERM, termLabel } from '../data/banTerms';
import { type Candidate, findCandidate } from './findCandidate';

type Props = {
  gid: string;
  /** A new number each time that the sheet is opened, so that it begins empty; undefined while it is closed. */
  opening: number | undefined;
  /** Gets the opening that is finished, so that a late reply doesn't close a sheet that was opened again. */
  onClose: (opening: number | undefined) => void;
};

/** Bans the person or community that a typed link leads to. */
export function AddToBlacklistSheet({ gid, opening, onClose }: Props) {
  return (
    <ValueSheet value={opening} onClose={() => onClose(opening)} snapPoints={['70%']}>
      {(shown) => <Search key={shown} gid={gid} onClose={() => onClose(shown)} />}
    </ValueSheet>
  );
}

function Search({ gid, onClose }: { gid: string; onClose: () => void }) {
  const vk = useAdminVkApi();
  const [text, setText] = useState('');
  const [asked, setAsked] = useState('');
  const [term, setTerm] = useState<BanTerm>(DEFAULT_BAN_TERM);
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['guardCandidate', gid, asked],
    queryFn: ({ client }) => findCandidate(client, vk, gid, asked),
    enabled: asked !== '',
    staleTime: 0,
    gcTime: 0,
    retry: (tries, error) => tries < 2 && isTemporaryFailure(error),
    meta: { silent: true },
  });
  const isAnswer = asked !== '' && asked === text.trim();

  function search() {
    const typed = text.trim();
    if (typed === asked) void refetch();
    else setAsked(typed);
  }

  return (
    <View style={styles.fields}>
      <View style={styles.top}>
        <AppText variant="heading" accessibilityRole="header" style={styles.fill}>
          Добавить в чёрный список
        </AppText>
        <AppLink title="Готово" onPress={onClose} />
      </View>
      <LabelledField
        label="Ссылка на страницу ВКонтакте"
        placeholder="vk.com/ivanov, id123, club123"
        max={255}
        paste
        nested={false}
        returnKeyType="search"
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => text.trim() && search()}
      />
      <AppButton
        title="Найти"
        variant={isAnswer && data ? 'secondary' : 'primary'}
        disabled={text.trim() === ''}
        loading={isAnswer && isFetching}
        onPress={search}
      />
      {isAnswer && error && !isFetching && (
        <AppText tone="err" accessibilityRole="alert">
          {extractErrorMessage(error)}
        </AppText>
      )}
      {isAnswer && data && (
        <CandidateBan
          gid={gid}
          candidate={data}
          term={term}
          onChangeTerm={setTerm}
          onClose={onClose}
        />
      )}
    </View>
  );
}

type CandidateProps = {
  gid: string;
  candidate: Candidate;
  term: BanTerm;
  onChangeTerm: (term: BanTerm) => void;
  onClose: () => void;
};

/** The person or community that the link leads to, with the choice of a ban. */
function CandidateBan({ gid, candidate, term, onChangeTerm, onClose }: CandidateProps) {
  const { ownerId, name, photo } = candidate;
  const ban = useBan(gid);
  const { nameIfElsewhere } = useActiveGroup();
  const [isBusy, setIsBusy] = useState(false);
  const { problem, setProblem, tellProblem } = useProblem(`Блокировка не удалась: ${name}`);

  async function submit() {
    if (!(await confirmBan(term))) return;
    setIsBusy(true);
    setProblem(null);
    try {
      const phrase = await ban({ ownerId, term });
      onClose();
      toast.success(nameIfElsewhere(`Блокировка ${phrase}: ${name}`, gid));
    } catch (error) {
      tellProblem(error);
    }
    setIsBusy(false);
  }

  return (
    <View style={styles.fields}>
      <View style={styles.candidate}>
        <AppAvatar name={name} photo={photo} />
        <View style={styles.fill}>
          <AppText variant="row">{name}</AppText>
          {ownerId < 0 && (
            <AppText variant="note" tone="sub">
              сообщество
            </AppText>
          )}
        </View>
      </View>
      <BanOffer gid={gid} ownerId={ownerId}>
        <BanTermChips value={term} onChange={onChangeTerm} disabled={isBusy} />
        {problem && (
          <AppText tone="err" accessibilityRole="alert">
            {problem}
          </AppText>
        )}
        <AppButton
          title={`Заблокировать ${termLabel(term)}`}
          variant="danger"
          loading={isBusy}
          onPress={() => void submit()}
        />
      </BanOffer>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  top: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  fields: { gap: Spacing.lg },
  candidate: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
});
