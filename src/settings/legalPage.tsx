import ExternalLink from 'lucide-react-native/icons/external-link';
import FileText from 'lucide-react-native/icons/file-text';
import { openSitePage } from '@/core/api/openSitePage';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import type { SettingsPage, SettingsPageProps } from './SettingsPage';
import { SettingsSubScreen } from './SettingsSubScreen';

const documents = [
  { title: 'Публичная оферта', path: '/oferta' },
  { title: 'Политика конфиденциальности', path: '/privacy' },
  { title: 'Согласие на обработку данных', path: '/consent' },
];

export const legalPage: SettingsPage = {
  route: 'legal',
  title: 'Правовая информация',
  icon: FileText,
  summary: 'Оферта, конфиденциальность, согласие',
  isIndependent: true,
  Screen: LegalScreen,
};

function LegalScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <AppGroup>
        {documents.map(({ title: name, path }) => (
          <AppRow
            key={path}
            title={name}
            titleLines={0}
            right={<AppIcon icon={ExternalLink} tone="dim" />}
            onPress={() => void openSitePage(path)}
          />
        ))}
      </AppGroup>
    </SettingsSubScreen>
  );
}
