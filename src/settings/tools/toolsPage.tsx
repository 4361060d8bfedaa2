import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { type ComponentType, useState } from 'react';
import { useMe } from '@/core/session/useMe';
import { ShortcutListScreen } from '@/home/shortcuts/ShortcutListScreen';
import type { OverlayKey } from '@/navigation/overlayKeys';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import type { SettingsPage, SettingsPageProps, SettingsRequest } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { CustomButtonListScreen } from './CustomButtonListScreen';
import { TemplateListScreen } from './TemplateListScreen';

type Tool = {
  title: string;
  subtitle: string;
  /** A page of its own, or an overlay that other screens open too. */
  opens: ComponentType<{ onBack: () => void }> | OverlayKey;
  /** Opened at once when this part of the page is asked for. */
  part?: SettingsRequest['part'];
  isForStaff?: boolean;
};

const tools: readonly Tool[] = [
  { title: 'Закреп', subtitle: 'Управление закреплённой записью', opens: 'pinned_post' },
  { title: 'Обложка', subtitle: 'Редактор текста на обложке', opens: 'cover_editor' },
  { title: 'Шаблоны', subtitle: 'Сохранённые тексты публикаций', opens: TemplateListScreen },
  {
    title: 'Быстрые ярлыки',
    subtitle: 'Ярлыки на главном экране',
    opens: ShortcutListScreen,
    part: 'shortcuts',
  },
  {
    title: 'Кнопки под текстовым вводом',
    subtitle: 'Скрипты, ИИ-кнопки и свои: что показывать в редакторе',
    opens: CustomButtonListScreen,
  },
  { title: 'Народмон', subtitle: 'IoT датчики и переменные', opens: 'narodmon' },
  {
    title: 'Заказы парсеров',
    subtitle: 'Заявки клиентов, переписка, выдача',
    opens: 'admin_orders',
    isForStaff: true,
  },
];

export const toolsPage: SettingsPage = {
  route: 'tools',
  title: 'Инструменты',
  icon: SlidersHorizontal,
  summary: 'Закреп, обложка, шаблоны, ярлыки, кнопки редактора, Народмон',
  Screen: ToolsScreen,
};

/** The page that another part of the app asks for. */
function findRequestedTool(request: SettingsRequest | undefined) {
  const tool = request?.part && tools.find(({ part }) => part === request.part);
  return tool && typeof tool.opens !== 'string' ? tool.opens : undefined;
}

function ToolsScreen({ title, onBack, request }: SettingsPageProps) {
  const { openOverlay } = useNavigationActions();
  const { data: me } = useMe();
  const [opened, setOpened] = useState({ Page: findRequestedTool(request), visit: 0 });
  const [handledRequest, setHandledRequest] = useState(request);
  if (request !== handledRequest) {
    setHandledRequest(request);
    // The page can be open with an editor in it, which the user has agreed to leave.
    setOpened({ Page: findRequestedTool(request), visit: opened.visit + 1 });
  }
  const open = (Page?: ComponentType<{ onBack: () => void }>) => setOpened({ ...opened, Page });

  const { Page, visit } = opened;
  if (Page) return <Page key={visit} onBack={() => open()} />;
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <AppGroup>
        {tools
          .filter(({ isForStaff }) => !isForStaff || me?.role === 'superadmin')
          .map((tool) => (
            <AppRow
              key={tool.title}
              title={tool.title}
              titleLines={2}
              subtitle={tool.subtitle}
              hasChevron
              onPress={() =>
                typeof tool.opens === 'string' ? openOverlay(tool.opens) : open(tool.opens)
              }
            />
          ))}
      </AppGroup>
    </SettingsSubScreen>
  );
}
