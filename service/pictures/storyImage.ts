import { encodePng } from './encodePng';
import { evening } from './evening';

const [WIDTH, HEIGHT] = [270, 480];

/** A rendered story as the service sends it. */
export const storyImage = () => ({
  image_base64: encodePng(WIDTH, HEIGHT, evening(WIDTH, HEIGHT)).toString('base64'),
  width: 540,
  height: 960,
});
