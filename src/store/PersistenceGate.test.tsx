import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { PersistenceGate } from './PersistenceGate';

test('the app waits for the stored state, and starts where there is nothing to store it in', async () => {
  expect('indexedDB' in globalThis).toBe(false);
  render(
    <PersistenceGate>
      <Text>Ready</Text>
    </PersistenceGate>,
  );
  expect(screen.queryByText('Ready')).toBeNull();
  await screen.findByText('Ready');
});
