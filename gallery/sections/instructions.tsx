import { useState } from 'react';
import { Provider } from 'react-redux';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { ImageModalProvider } from '@/components/media/ImageModalProvider';
import type { Instruction } from '@/domain/records/instruction';
import { InstructionList, InstructionsManager } from '@/features/instructions/views';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { drawing } from '../drawing';
import { Row, State } from '../Row';

const press = () => {};
const store = createStore(seenBy('ann'));
const start: Instruction[] = [
  {
    id: 'scaffold',
    text: 'Scaffold checked',
    isMarked: true,
    replies: 1,
    media: ['#b59a78', '#8a8174', '#55780f'].map((id) => ({ id, type: 'image', ...drawing(600, 480, id) })),
  },
  { id: 'order', text: 'Order 40 more bundles', replies: 3, assignedEmployees: ['ann'] },
  {
    id: 'gutters',
    text: 'Clear the gutters on the yard side before the skip is collected',
    assignedEmployees: ['zoe', 'olga'],
  },
];

export default function Instructions() {
  const [list, setList] = useState(start);
  const mark = ({ id }: Instruction) =>
    setList(list.map((entry) => (entry.id === id ? { ...entry, isMarked: !entry.isMarked } : entry)));
  return (
    <Provider store={store}>
      <AlertProvider>
        <ImageModalProvider>
          <Row title="InstructionsManager">
            <State name="with entries" width={358}>
              <InstructionsManager instructions={list} onInstructionsChange={setList} />
            </State>
          </Row>
          <Row title="InstructionList">
            <State name="with marks and replies" width={358}>
              <InstructionList instructions={list} showCompletion onEdit={mark} openChat={press} />
            </State>
            <State name="saving a mark" width={358}>
              <InstructionList instructions={start.slice(1, 2)} showCompletion editInstructionLoading="order" />
            </State>
            <State name="empty" width={358}>
              <InstructionList />
            </State>
          </Row>
        </ImageModalProvider>
      </AlertProvider>
    </Provider>
  );
}
