import { render } from '@testing-library/react-native';
import { useEffect } from 'react';
import { AppGroup } from './AppGroup';

const mounted: string[] = [];

function Row({ name }: { name: string }) {
  useEffect(() => void mounted.push(name), [name]);
  return null;
}

const group = (names: string[]) => (
  <AppGroup>
    {names.map((name) => (
      <Row key={name} name={name} />
    ))}
  </AppGroup>
);

test('a row keeps its state when the one above it leaves', async () => {
  const { rerender } = await render(group(['a', 'b']));
  await rerender(group(['b']));
  expect(mounted).toEqual(['a', 'b']);
});
