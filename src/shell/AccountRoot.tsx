import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { shouldPersistQuery } from '@/core/cache/persistedQueries';
import { getSessionCache } from '@/core/cache/sessionCache';
import { useAuth } from '@/core/session/useAuth';
import { hideSplash } from '@/platform/screen/splash';
import { SupportSheet } from '@/support/SupportSheet';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { ToastOverlay } from '@/ui/toasts/ToastOverlay';
import { AuthGate } from './AuthGate';

const DAY_MS = 86_400_000;

type Props = { cacheSessionId: string };

/** All that belongs to one account session: mounted anew with every session, so nothing of the last one is left. */
export function AccountRoot({ cacheSessionId }: Props) {
  const [{ queryClient, persister, accessToken }] = useState(() => ({
    ...getSessionCache(),
    accessToken: useAuth.getState().accessToken,
  }));
  return (
    <ThemeProvider accessToken={accessToken} cacheSessionId={cacheSessionId}>
      <PersistQueryClientProvider
        client={queryClient}
        persistOptions={{
          persister,
          maxAge: DAY_MS,
          dehydrateOptions: {
            shouldDehydrateQuery: shouldPersistQuery,
            shouldDehydrateMutation: () => false,
          },
        }}
      >
        <View style={styles.fill} onLayout={hideSplash}>
          <BottomSheetHost>
            <AuthGate />
            <SupportSheet />
          </BottomSheetHost>
          <ToastOverlay />
        </View>
      </PersistQueryClientProvider>
    </ThemeProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
