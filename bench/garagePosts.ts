import { TOWN } from '../service/demo/communities';
import { picture } from '../service/pictures/pictures';

const HOUR = 3_600_000;

const uuid = (number: number) => `01890000-0000-7000-8000-${String(number).padStart(12, '0')}`;

const sentence =
  'Перелётные птицы вернулись на косу: собрали лучшие места, откуда их видно, и расписание автобусов. ';

/** The garage of a busy community: half of the posts are scheduled, some in series, with pictures and long texts. */
export const garagePosts = (count: number, start = Date.now()) =>
  Array.from({ length: count }, (_, index) => {
    const moment = (hours: number) => new Date(start + hours * HOUR).toISOString();
    const isTimed = index % 2 === 0;
    return {
      id: uuid(index + 1),
      post_id: uuid(index + 1_000_001),
      target_group: String(TOWN),
      post_text: `Запись ${index + 1}. ${sentence.repeat(1 + (index % 7))}https://example.com/${index}`,
      post_attachments: Array.from({ length: index % 4 }, (_, number) => ({
        type: 'photo',
        url: picture('sea', number + 1),
        preview_url: picture('sea', number + 1, 300, 200),
      })),
      status: isTimed ? 'scheduled' : 'pending',
      scheduled_at: isTimed ? moment(1 + ((index * 7919) % 5000)) : null,
      parent_id: index % 20 === 0 ? uuid(2_000_001 + Math.floor(index / 200)) : null,
      created_at: moment(-index / 60),
      updated_at: moment(-index / 60),
    };
  });
