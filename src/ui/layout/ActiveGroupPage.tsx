import { focusManager } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeepActiveGroup } from '@/core/community/activeGroup';
import { useIsInFront } from './BackHandlerScope';

type Props = {
  /** Something was opened or selected that stays with its community, also while the page is hidden. */
  isInUse?: boolean;
  children: ReactNode;
};

/**
 * For a tab that shows the active community. When another device makes another one active, a page that the user has
 * begun to use stays as it is, and follows when he comes back to it.
 */
export function ActiveGroupPage({ isInUse = false, children }: Props) {
  const isInFront = useIsInFront();
  const [isTouched, setIsTouched] = useState(false);
  if (isTouched && !isInFront) setIsTouched(false);
  useEffect(() => focusManager.subscribe(() => setIsTouched(false)), []);
  return (
    <KeepActiveGroup isInUse={isInUse || isTouched}>
      <View style={styles.fill} onTouchStart={() => setIsTouched(true)}>
        {children}
      </View>
    </KeepActiveGroup>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
