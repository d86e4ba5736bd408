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

const name = () => screen.getByLabelText<HTMLInputElement>('Task name');

function renderEditor() {
  const editor = createRef<{ open: () => void; close: () => void }>();
  renderInScreen(
    <Provider store={createStore()}>
      <AlertProvider>
        <ManageWorkDayTaskModal ref={editor} t={t} />
      </AlertProvider>
    </Provider>,
  );
  const begin = (title: string) => {
    act(() => editor.current?.open());
    fireEvent.change(name(), { target: { value: title } });
  };
  return { editor, begin };
}

test('a task that is begun while the one before is still being saved is kept, and saved too', async () => {
  const { editor, begin } = renderEditor();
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

test('a multiplier in percent is refused: without its sign it would be 150 times the wage', () => {
  renderEditor().begin('Roofing');
  fireEvent.click(screen.getByText('Modifies labor rate'));
  const rate = screen.getByLabelText<HTMLInputElement>('Multiplier rate');
  for (const value of ['150', '150%']) fireEvent.change(rate, { target: { value } });
  fireEvent.blur(rate);
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect(saves.has('Roofing')).toBe(false);
  expect(rate.value).toBe('150%');
  expect(screen.getByText('Only input numbers here')).toBeTruthy();
});
