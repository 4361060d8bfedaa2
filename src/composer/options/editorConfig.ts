import type { MediaButtonKey } from '@/post/media/MediaButtons';
import { composerOptions, type OptionKey } from './composerOptions';

export type ConfigKey = MediaButtonKey | OptionKey;

/** Which buttons and options of the composer are shown. */
export type EditorConfig = Readonly<Record<ConfigKey, boolean>>;

const mediaLabels: Record<MediaButtonKey, string> = {
  photo: 'Фото',
  url: 'URL',
  document: 'Документ',
  video: 'Видео',
  poll: 'Опрос',
  market: 'Товар',
  clipboard: 'Из буфера',
};

/** The switches of the settings sheet, in their order. */
export const configSections: { title: string; labels: Partial<Record<ConfigKey, string>> }[] = [
  {
    title: 'Вложения',
    labels: mediaLabels,
  },
  {
    title: 'Опции публикации',
    labels: Object.fromEntries(
      Object.entries(composerOptions).map(([key, { label }]) => [key, label]),
    ),
  },
];

const keys = configSections.flatMap(({ labels }) => Object.keys(labels)) as ConfigKey[];

/** Everything is shown unless the user has hidden it, also options that are newer than the stored choice. */
export function readConfig(stored: string | null): EditorConfig {
  let chosen: Partial<EditorConfig> = {};
  try {
    chosen = JSON.parse(stored ?? '{}') ?? {};
  } catch {
    // Damaged JSON: show everything.
  }
  return Object.fromEntries(keys.map((key) => [key, chosen[key] !== false])) as EditorConfig;
}
