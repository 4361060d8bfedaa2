import { useState } from 'react';
import { type Appearance, defaultAppearance } from '@/ui/appearance';

export function useAccountAppearance(_accessToken?: string | null, _cacheSessionId = 'guest') {
  const [appearance, setAppearance] = useState(defaultAppearance);
  const change = (part: Partial<Appearance>) => setAppearance((held) => ({ ...held, ...part }));
  return {
    loaded: true,
    appearance,
    setPreference: (preference: Appearance['preference']) => change({ preference }),
    setNavAccent: (navAccentId: Appearance['navAccentId']) => change({ navAccentId }),
    setNavbarStyle: (navbarStyle: Appearance['navbarStyle']) => change({ navbarStyle }),
  };
}
