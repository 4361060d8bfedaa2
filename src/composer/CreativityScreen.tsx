import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeepActiveGroup } from '@/core/community/activeGroup';
import { CreatedGarageEditor } from '@/editor/CreatedGarageEditor';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import type { TrashedCallback } from '@/garage/data/writes/useDeleteGarageItem';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { GarageItem } from '@/records/posts/garage';
import { TrashScreen } from '@/trash/TrashScreen';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { CreativityEditor } from './screen/CreativityEditor';

type Props = {
  onBack: () => void;
  /** For hosts that open the trash themselves. */
  onMovedToTrash?: TrashedCallback;
  initialDraft?: CreativityDraft;
  /** The post is saved: from now on this screen edits it. */
  onSaved?: (id: string) => void;
};

/** The composer "Креатив". Another garage has a draft of its own. */
export default function CreativityScreen(props: Props) {
  return (
    <KeepActiveGroup>
      <ScopedComposer key={scopeKey(useGarageScope())} {...props} />
    </KeepActiveGroup>
  );
}

function ScopedComposer(props: Props) {
  const [isTrashOpen, setIsTrashOpen] = useState(false);
  const tellTrashed = useGarageTrashNotice(() => setIsTrashOpen(true));
  return (
    <View style={styles.fill}>
      <UnderLayer isCovered={isTrashOpen} style={styles.fill}>
        <Writing {...props} tellTrashed={tellTrashed} />
      </UnderLayer>
      {isTrashOpen && (
        <OpenedPage>
          <TrashScreen onBack={() => setIsTrashOpen(false)} />
        </OpenedPage>
      )}
    </View>
  );
}

/** The composer; once its draft is saved, the editor of the stored post. */
function Writing({
  onBack,
  onMovedToTrash,
  initialDraft,
  onSaved,
  tellTrashed,
}: Props & { tellTrashed: TrashedCallback }) {
  const [created, setCreated] = useState<{ id: string; item?: GarageItem }>();
  const [isDeleted, setIsDeleted] = useState(false);

  function startAnew() {
    setCreated(undefined);
    setIsDeleted(true);
  }

  if (created) {
    return (
      <CreatedGarageEditor
        id={created.id}
        initialItem={created.item}
        onBack={onBack}
        onMovedToTrash={onMovedToTrash ?? tellTrashed}
        onDeleted={onMovedToTrash ? onBack : startAnew}
      />
    );
  }
  return (
    <CreativityEditor
      onBack={onBack}
      onCreated={(id, item) => {
        setCreated({ id, item });
        onSaved?.(id);
      }}
      initialDraft={isDeleted ? undefined : initialDraft}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
