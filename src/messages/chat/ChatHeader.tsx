import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import Star from 'lucide-react-native/icons/star';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { CLEARING } from '../data/conversationWrites';
import type { Peer } from '../data/peer';
import { formatLastSeen } from './chatDates';

type Props = {
  peer: Peer;
  isImportant: boolean;
  isClearing: boolean;
  /** Left out in a group chat. */
  onOpenPeer?: () => void;
  onBack: () => void;
  /** Buttons at its end. */
  children: ReactNode;
};

/** The other person's name, and when he was last online. */
export function ChatHeader({ peer, isImportant, isClearing, onOpenPeer, onBack, children }: Props) {
  const { top } = useScreenInsets();
  const { ink } = useAppTheme();
  const now = useNow();
  const { name, photo, online, lastSeen } = peer;
  const seen = lastSeen !== undefined && formatLastSeen(lastSeen, online, now);
  const description = [
    name,
    onOpenPeer && 'открыть профиль',
    isImportant && 'важный диалог',
    isClearing ? CLEARING : seen,
  ]
    .filter(Boolean)
    .join(', ');
  const shown = (
    <>
      <AppAvatar name={name} photo={photo} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <AppText variant="heading" numberOfLines={1} style={styles.name}>
            {name}
          </AppText>
          {isImportant && <Star size={16} color={ink.accent} fill={ink.accent} />}
        </View>
        {isClearing ? (
          <AppText variant="note" tone="sub" numberOfLines={1} aria-live="polite">
            {CLEARING}
          </AppText>
        ) : (
          seen && (
            <AppText variant="note" tone={online === 1 ? 'accent' : 'sub'} numberOfLines={1}>
              {seen}
            </AppText>
          )
        )}
      </View>
    </>
  );
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      <IconButton icon={ChevronLeft} label="Назад" tone="accent" onPress={onBack} />
      {onOpenPeer ? (
        <AppPress onPress={onOpenPeer} accessibilityLabel={description} style={styles.peer}>
          {shown}
        </AppPress>
      ) : (
        <View accessible accessibilityLabel={description} style={styles.peer}>
          {shown}
        </View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    columnGap: Spacing.xs,
    minHeight: 52,
    paddingLeft: Spacing.sm,
    paddingRight: Spacing.sm,
    paddingBottom: Spacing.xs,
  },
  peer: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  texts: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  name: { flexShrink: 1 },
});
