import { useEffect } from 'react';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { App as Razude } from '../../shell/App';

/** The app with a way to a page that no row leads to: `dispatchEvent(new Event('telegram'))`. */
export function App() {
  useEffect(() => {
    const open = () => fireSettingsTab('telegram');
    window.addEventListener('telegram', open);
    return () => window.removeEventListener('telegram', open);
  }, []);
  return <Razude />;
}
