import { Image } from 'expo-image';
import CircleUser from 'lucide-react-native/icons/circle-user';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { CAN_PREFIX, describeVkScopes, NO_RIGHTS_PREFIX, STATS_IN_VK_TEXT } from './vkLoginTexts';

type Props = {
  name: string;
  photoUrl: string;
  scopes: readonly string[];
  /** Names of communities that the page can't work in. */
  groupsWithoutRights: readonly string[];
  title?: string;
  subtitle?: string;
  /** Statistics are open to this page in VK only. */
  statsInVk?: boolean;
};

/** A connected VK page and what the app may do through it. */
export function VkAccountCard({
  name,
  photoUrl,
  scopes,
  groupsWithoutRights,
  title = name,
  subtitle,
  statsInVk = false,
}: Props) {
  const { colors } = useAppTheme();
  const can = describeVkScopes(scopes);
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        {photoUrl ? (
          <Image source={photoUrl} contentFit="cover" style={styles.avatar} />
        ) : (
          <View style={[styles.avatar, { backgroundColor: colors.g2 }]}>
            <AppIcon icon={CircleUser} size={28} />
          </View>
        )}
        <View style={styles.names}>
          <AppText variant="heading" weight="medium">
            {title}
          </AppText>
          {subtitle && (
            <AppText variant="note" tone="sub">
              {subtitle}
            </AppText>
          )}
        </View>
      </View>
      {can.length > 0 && <AppText>{`${CAN_PREFIX}${can.join(', ')}.`}</AppText>}
      {groupsWithoutRights.length > 0 && (
        <AppText tone="warn">{`${NO_RIGHTS_PREFIX}${groupsWithoutRights.join(', ')}.`}</AppText>
      )}
      {statsInVk && <AppText tone="sub">{STATS_IN_VK_TEXT}</AppText>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: Spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  avatar: {
    width: 48,
    height: 48,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  names: { flex: 1, gap: 2 },
});
