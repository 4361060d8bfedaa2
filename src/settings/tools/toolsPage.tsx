import ChevronRight from 'lucide-react-native/icons/chevron-right';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { type ComponentType, useState } from 'react';
import { useMe } from '@/core/session/useMe';
import { ShortcutListScreen } from '@/home/shortcuts/ShortcutListScreen';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import type { SettingsPage, SettingsPageProps, SettingsRequest } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { CustomButtonListScreen } from './CustomButtonListScreen';
import { TemplateListScreen } from './TemplateListScreen';

type Tool = {
  title: string;
  subtitle: string;
  Screen: ComponentType<{ onBack: () => void }>;
  /** Opened at once when this part of the page is asked for. */
  part?: SettingsRequest['part'];
};

const tools: readonly Tool[] = [
  {
    title: 'Шаблоны',
    subtitle: 'Сохранённые тексты публикаций',
    Screen: TemplateListScreen,
  },
  {
    title: 'Быстрые ярлыки',
    subtitle: 'Ярлыки на главном экране',
    Screen: ShortcutListScreen,
    part: 'shortcuts',
  },
  {
    title: 'Кнопки под текстовым вводом',
    subtitle: 'Скрипты, ИИ-кнопки и свои: что показывать в редакторе',
    Screen: CustomButtonListScreen,
  },
];

export const toolsPage: SettingsPage = {
  route: 'tools',
  title: 'Инструменты',
  icon: SlidersHorizontal,
  summary: 'Закреп, обложка, шаблоны, ярлыки, кнопки редактора, Народмон',
  Screen: ToolsScreen,
};

const findRequestedTool = (request: SettingsRequest | undefined) =>
  request?.part && tools.find(({ part }) => part === request.part);

function ToolsScreen({ title, onBack, request }: SettingsPageProps) {
  const { openOverlay } = useNavigationActions();
  const { data: me } = useMe();
  const [opened, setOpened] = useState(findRequestedTool(request));
  const [handledRequest, setHandledRequest] = useState(request);
  const [visit, setVisit] = useState(0);
  if (request !== handledRequest) {
    setHandledRequest(request);
    setOpened(findRequestedTool(request));
    // The tool can be open with an editor in it, which the user has agreed to leave.
    setVisit(visit + 1);
  }
  if (opened) return <opened.Screen key={visit} onBack={() => setOpened(undefined)} />;
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <AppGroup>
        <AppRow
          title="Закреп"
          subtitle="Управление закреплённой записью"
          right={<AppIcon icon={ChevronRight} tone="dim" />}
          onPress={() => openOverlay('pinned_post')}
        />
        <AppRow
          title="Обложка"
          subtitle="Редактор текста на обложке"
          right={<AppIcon icon={ChevronRight} tone="dim" />}
          onPress={() => openOverlay('cover_editor')}
        />
        {tools.map((tool) => (
          <AppRow
            key={tool.title}
            title={tool.title}
            titleLines={2}
            subtitle={tool.subtitle}
            right={<AppIcon icon={ChevronRight} tone="dim" />}
            onPress={() => setOpened(tool)}
          />
        ))}
        <AppRow
          title="Народмон"
          subtitle="IoT датчики и переменные"
          right={<AppIcon icon={ChevronRight} tone="dim" />}
          onPress={() => openOverlay('narodmon')}
        />
        {me?.role === 'superadmin' && (
          <AppRow
            title="Заказы парсеров"
            subtitle="Заявки клиентов, переписка, выдача"
            right={<AppIcon icon={ChevronRight} tone="dim" />}
            onPress={() => openOverlay('admin_orders')}
          />
        )}
      </AppGroup>
    </SettingsSubScreen>
  );
}
