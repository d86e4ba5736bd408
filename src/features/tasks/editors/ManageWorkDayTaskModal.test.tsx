import { act, fireEvent, screen } from '@testing-library/react';
import { createRef } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import type { WorkDayTask } from '@/domain/records/task';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { ManageWorkDayTaskModal } from './ManageWorkDayTaskModal';

// When each answer comes is what is tested, so the test gives them.
const saves = vi.hoisted(() => new Map<string, () => void>());
vi.mock('../operations/tasks', () => ({
  addWorkDayTask: (_pin: string, { title }: WorkDayTask) => new Promise<void>((done) => saves.set(title, done)),
}));

test('a task that is begun while the one before is still being saved is kept, and saved too', async () => {
  const editor = createRef<{ open: () => void; close: () => void }>();
  renderInScreen(
    <Provider store={createStore()}>
      <AlertProvider>
        <ManageWorkDayTaskModal ref={editor} t={t} />
      </AlertProvider>
    </Provider>,
  );
  const name = () => screen.getByLabelText<HTMLInputElement>('Task name');
  const begin = (title: string) => {
    act(() => editor.current?.open());
    fireEvent.change(name(), { target: { value: title } });
  };
  const answer = (title: string) => act(async () => saves.get(title)?.());

  begin('Gutters');
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  act(() => editor.current?.close());
  begin('Downpipes');
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect([...saves.keys()]).toEqual(['Gutters', 'Downpipes']);
  await answer('Gutters');
  expect(name().value).toBe('Downpipes');
  await answer('Downpipes');
  await vi.waitFor(() => expect(screen.queryByLabelText('Task name')).toBeNull());
});
