import { getPublishedText, newStory } from './storyDraft';
import { flagsFromTarget } from './storyTarget';

test.each([
  ['wall', 'Дует {ветер}', 'Привет! Вода {море}'],
  ['wall_story', 'Дует {ветер}', 'Привет! Вода {море}\nДует {ветер}'],
  ['story', 'Дует {ветер}', 'Дует {ветер}'],
  ['story', null, 'Привет!'],
] as const)(
  'what readers see of a post that goes out as %s with the title %j',
  (target, story_title, seen) => {
    const story = { ...newStory, ...flagsFromTarget(target), story_title };
    expect(getPublishedText('Привет! Вода {море}', story)).toBe(seen);
  },
);
