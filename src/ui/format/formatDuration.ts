import { twoDigits } from './twoDigits';

/** Of a video: 125 seconds are "2:05". */
export const formatDuration = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`;
