import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Download from 'lucide-react-native/icons/download';
import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useAutoRefresh } from '@/core/cache/useAutoRefresh';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { homeStyles } from '../homeStyles';
import { checkVersion } from './checkVersion';
import { useIsDownloading } from './downloadAndInstall';
import type { Changes, UpdateOffer } from './readUpdate';
import { startUpdate } from './startUpdate';
import { useUpdateReminder } from './useUpdateReminder';

const CHECK_MS = 30 * 60_000;

/** The newer version that can be installed, if there is one. Checks now and every 30 minutes. */
function useAppUpdate(): UpdateOffer | undefined {
  const [offer, setOffer] = useState<UpdateOffer>();
  const check = async () => {
    // The user hasn't asked for this check, so its failure isn't shown.
    const found = await checkVersion().catch(() => 'unknown' as const);
    if (typeof found === 'object' && (found.downloadUrl || found.storeUrl)) setOffer(found);
  };
  const checkFirst = useEffectEvent(check);
  useEffect(() => void checkFirst(), []);
  useAutoRefresh({ onRefresh: check, intervalMs: CHECK_MS });
  return offer;
}

/** Offers a newer version of the app, unless the user wants no reminder. */
export function UpdateBanner() {
  const offer = useAppUpdate();
  const { isOn } = useUpdateReminder();
  return offer && isOn ? <Banner key={offer.version} offer={offer} /> : null;
}

function Banner({ offer }: { offer: UpdateOffer }) {
  const letters = useFontScale();
  const { colors, ink } = useAppTheme();
  const [isExpanded, setIsExpanded] = useState(false);
  const isLoading = useIsDownloading();
  const { version, storeUrl, changelog } = offer;
  const hasChanges = changelog.length > 0;

  const title = (
    <>
      <AppText variant="row" weight="semibold">{`Обновление v${version}`}</AppText>
      {hasChanges && (
        <View style={styles.hint}>
          <AppText variant="note" tone="sub">
            {isExpanded ? 'Скрыть' : 'Что нового'}
          </AppText>
          <AppIcon icon={isExpanded ? ChevronUp : ChevronDown} size={14} />
        </View>
      )}
    </>
  );
  return (
    <AppCard style={homeStyles.card}>
      <View style={styles.top}>
        {hasChanges ? (
          <AppPress
            onPress={() => setIsExpanded(!isExpanded)}
            aria-expanded={isExpanded}
            style={[styles.title, { flexBasis: 130 * letters }]}
          >
            {title}
          </AppPress>
        ) : (
          <View style={[styles.title, { flexBasis: 130 * letters }]}>{title}</View>
        )}
        <AppPress
          busy={isLoading}
          onPress={() => void startUpdate(offer)}
          style={[styles.button, { borderColor: colors.border }]}
        >
          {isLoading ? (
            <ActivityIndicator size="small" color={ink.accent} />
          ) : (
            <AppIcon icon={Download} tone="accent" />
          )}
          <AppText variant="action" tone="accent">
            {isLoading ? 'Скачивание…' : storeUrl ? 'Обновить в RuStore' : 'Обновить'}
          </AppText>
        </AppPress>
      </View>
      {isExpanded && <ChangeList changelog={changelog} />}
    </AppCard>
  );
}

function ChangeList({ changelog }: { changelog: readonly Changes[] }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.changes, { borderTopColor: colors.sep }]}>
      {changelog.map(({ version, changes }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the service may name a version twice.
        <View key={index} style={styles.version}>
          {changelog.length > 1 && (
            <AppText weight="semibold" tone="accent">{`v${version}`}</AppText>
          )}
          {changes.map((line, place) =>
            line.startsWith('•') ? (
              // biome-ignore lint/suspicious/noArrayIndexKey: two lines may read the same.
              <AppText key={place} variant="note" tone="sub" style={styles.line}>
                {line}
              </AppText>
            ) : (
              // biome-ignore lint/suspicious/noArrayIndexKey: two lines may read the same.
              <AppText key={place} weight="medium" style={styles.line}>
                {line}
              </AppText>
            ),
          )}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  title: { flexGrow: 1, alignItems: 'flex-start' },
  hint: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs, marginTop: 2 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 40,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.md,
  },
  changes: {
    gap: Spacing.md,
    paddingTop: Spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  version: { gap: Spacing.xs },
  line: { lineHeight: 19 },
});
