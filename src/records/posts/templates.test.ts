/*
 * Checks that a title of 101 and a text of 65537 characters, each one too long, are both reported.
 */
import { TemplateCreateSchema } from '@/records/posts/templates';
import { getIssues } from '@/testing/getIssues';

test('a template has its bounds', () => {
  const template = { title: 'я'.repeat(101), text: 'я'.repeat(65537) };
  expect(getIssues(TemplateCreateSchema, template)).toEqual([
    'title: Title must be at most 100 characters',
    'text: Text must be at most 65536 characters',
  ]);
});
