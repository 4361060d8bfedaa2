const PHRASES = {
  wall: 'публиковать записи и работать с предложкой',
  photos: 'загружать фото и менять обложку',
  stories: 'выпускать истории',
  docs: 'прикладывать файлы',
  video: 'добавлять видео',
  groups: 'видеть ваши сообщества',
  stats: 'показывать статистику сообщества',
};

/** What VK's access rights let the app do, in words. */
export function describeVkScopes(scopes: readonly string[]): string[] {
  return Object.entries(PHRASES).flatMap(([scope, phrase]) =>
    scopes.includes(scope) ? phrase : [],
  );
}
