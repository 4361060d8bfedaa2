import type { MediaButtonKey } from '@/post/media/MediaButtons';
import { composerOptions, type OptionKey } from './composerOptions';

export type ConfigKey = MediaButtonKey | OptionKey;

/** What the user wants to see of the composer. */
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

/** The switches as they stand in their sheet. */
export const sections: { title: string; labels: Partial<Record<ConfigKey, string>> }[] = [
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

const keys = sections.flatMap(({ labels }) => Object.keys(labels)) as ConfigKey[];

/** Everything is shown until the user hides it, also what a stored choice does not know yet. */
export function readConfig(stored: string | null): EditorConfig {
  let chosen: Partial<EditorConfig> = {};
  try {
    chosen = JSON.parse(stored ?? '{}') ?? {};
  } catch {
    // Damaged on the device.
  }
  return Object.fromEntries(keys.map((key) => [key, chosen[key] !== false])) as EditorConfig;
}
