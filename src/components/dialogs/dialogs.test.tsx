import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, vi } from 'vitest';
import { useAlert } from './alert';
import { AlertProvider } from './AlertProvider';
import { AppButton } from '../buttons/AppButton';
import { AppCenterModal } from './AppCenterModal';
import { moveFocus } from './focusOrder';
import { createWidths } from './CenterModalContext';
import { PortalHost } from '../hosts/Portal';
import { renderInScreen } from '../renderInScreen';
import { ReanimatedCenterModal } from './ReanimatedCenterModal';
import { ToastProvider, useToast } from '../feedback/toast';
import type { ModalHandle } from './useModalRef';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const focused = () => document.activeElement?.textContent;
const wait = (time: number) => act(() => new Promise((resolve) => setTimeout(resolve, time)));
const button = (name: string) => screen.getByRole('button', { name });

test('a toast gives way to the next one and hides three seconds after the last', () => {
  vi.useFakeTimers();
  const Savers = () => {
    const toast = useToast();
    return ['Job saved', 'Task saved'].map((text) => (
      <AppButton key={text} accessibilityLabel={text} onPress={() => toast.show(text)} />
    ));
  };
  renderInScreen(
    <ToastProvider>
      <Savers />
    </ToastProvider>,
  );
  const after = (time: number) => {
    act(() => void vi.advanceTimersByTime(time));
    return ['Job saved', 'Task saved'].filter((text) => screen.queryByText(text));
  };
  fireEvent.click(button('Job saved'));
  expect(after(2000)).toEqual(['Job saved']);
  fireEvent.click(button('Task saved'));
  expect(after(2999)).toEqual(['Task saved']);
  expect(after(1)).toEqual([]);
});

test('the alert shows its buttons from the last to the first and gives way to the next one', async () => {
  const onDelete = vi.fn();
  const Trash = () => {
    const alert = useAlert();
    const remove = () => {
      onDelete();
      alert('Deleted', 'It is gone.');
    };
    const ask = () => alert('Delete', 'Are you sure?', [{ text: 'Cancel' }, { text: 'Delete', onPress: remove }]);
    return <AppButton title="Trash" onPress={ask} />;
  };
  renderInScreen(
    <AlertProvider>
      <Trash />
    </AlertProvider>,
  );
  const rows = () => within(screen.getByRole('alertdialog')).getAllByRole('button');
  fireEvent.click(button('Trash'));
  await wait(20);
  expect(rows().map((row) => row.textContent)).toEqual(['Delete', 'Cancel']);
  expect(focused()).toBe('Cancel');

  fireEvent.click(button('Delete'));
  await wait(300);
  expect(screen.getByRole('alertdialog', { name: 'Deleted' })).toBeTruthy();
  expect(rows().map((row) => row.textContent)).toEqual(['OK']);
  fireEvent.click(button('OK'));
  await wait(300);
  expect(screen.queryByRole('alertdialog')).toBeNull();
  expect(onDelete).toHaveBeenCalledTimes(1);
});

test('the Escape key answers a question as its button does that cancels', async () => {
  const onCancel = vi.fn();
  const Form = () => {
    const alert = useAlert();
    const buttons = [{ text: 'Save' }, { text: 'Cancel', style: 'cancel', onPress: onCancel } as const];
    return <AppButton title="Leave" onPress={() => alert('Unsaved', 'Save it?', buttons)} />;
  };
  renderInScreen(
    <AlertProvider>
      <Form />
    </AlertProvider>,
  );
  fireEvent.click(button('Leave'));
  await wait(20);
  fireEvent.keyDown(document.body, { key: 'Escape' });
  await wait(300);
  expect(screen.queryByRole('alertdialog')).toBeNull();
  expect(onCancel).toHaveBeenCalledTimes(1);
});

function Dialogs({ onDismiss }: { onDismiss: () => void }) {
  const [open, setOpen] = useState(0);
  return (
    <>
      <AppButton title="Edit" onPress={() => setOpen(1)} />
      <AppCenterModal visible={open > 0} onRequestClose={() => setOpen(0)} onDismiss={onDismiss}>
        <AppButton title="First" />
        <AppButton title="Pick" onPress={() => setOpen(2)} />
        <AppCenterModal visible={open > 1} onRequestClose={() => setOpen(1)}>
          <AppButton title="Inner" onPress={() => setOpen(1)} />
        </AppCenterModal>
      </AppCenterModal>
    </>
  );
}

test('a field that the Tab key leads to is selected: the next number replaces the old one', () => {
  render(<input defaultValue="31.5" />);
  moveFocus(document.body, 1);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  expect([field.selectionStart, field.selectionEnd]).toEqual([0, 4]);
});

test('the focus moves into a dialog, stays in the topmost one and returns', async () => {
  const onDismiss = vi.fn();
  renderInScreen(<Dialogs onDismiss={onDismiss} />);
  const press = (key: string, shiftKey = false) =>
    act(() => void fireEvent.keyDown(document.activeElement ?? document.body, { key, shiftKey }));

  act(() => button('Edit').focus());
  fireEvent.click(button('Edit'));
  expect(document.activeElement?.getAttribute('role')).toBe('dialog');
  press('Tab', true);
  expect(focused()).toBe('Pick');
  press('Tab');
  expect(focused()).toBe('First');

  act(() => button('Pick').focus());
  fireEvent.click(button('Pick'));
  press('Tab');
  press('Tab');
  expect(focused()).toBe('Inner');
  press('Escape');
  expect(focused()).toBe('Pick');
  expect(onDismiss).not.toHaveBeenCalled();
  press('Escape');
  expect(focused()).toBe('Edit');
  await wait(300);
  expect(onDismiss).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('First')).toBeNull();
});

test('the focus stays in a dialog whose focused button gives way to the next step', async () => {
  const Steps = () => {
    const [isSecond, setSecond] = useState(false);
    return isSecond ? (
      <AppButton key="2" title="Send" />
    ) : (
      <AppButton key="1" title="Next" onPress={() => setSecond(true)} />
    );
  };
  renderInScreen(
    <AppCenterModal visible>
      <Steps />
    </AppCenterModal>,
  );
  act(() => button('Next').focus());
  fireEvent.click(button('Next'));
  await wait(0);
  expect(screen.getByRole('dialog').contains(document.activeElement)).toBe(true);
});

test('only the first press of a double click on what closes a dialog counts', async () => {
  const onAdd = vi.fn();
  const Adder = () => {
    const [isOpen, setOpen] = useState(true);
    const add = () => {
      onAdd();
      setOpen(false);
    };
    return (
      <AppCenterModal visible={isOpen}>
        <AppButton title="Add" onPress={add} />
      </AppCenterModal>
    );
  };
  renderInScreen(<Adder />);
  fireEvent.click(button('Add'));
  await wait(100);
  const takesFocus = fireEvent.mouseDown(button('Add'));
  fireEvent.click(button('Add'));
  expect(takesFocus).toBe(false);
  expect(onAdd).toHaveBeenCalledTimes(1);
});

test('the second press of a double click presses nothing in the dialog that the first has opened, or under the one it has closed', async () => {
  const onPress = vi.fn();
  const Opener = () => {
    const [isOpen, setOpen] = useState(false);
    return (
      <>
        <AppButton title="Delete" onPress={isOpen ? onPress : () => setOpen(true)} />
        <AppCenterModal visible={isOpen}>
          <AppButton title="Yes" onPress={onPress} />
          <AppButton title="No" onPress={() => setOpen(false)} />
        </AppCenterModal>
      </>
    );
  };
  renderInScreen(<Opener />);
  const click = (name: string) => {
    const place = { clientX: 50, clientY: 50, detail: 1 };
    const target = screen.getByText(name);
    fireEvent.pointerDown(target, place);
    fireEvent.mouseDown(target, place);
    fireEvent.click(target, place);
  };
  click('Delete');
  await wait(100);
  click('Yes');
  expect(onPress).not.toHaveBeenCalled();
  await wait(500);
  click('No');
  await wait(300);
  click('Delete');
  expect(screen.queryByText('Yes')).toBeNull();
  await wait(500);
  click('Delete');
  await wait(600);
  click('Yes');
  expect(onPress).toHaveBeenCalledTimes(1);
});

test("a finger's second tap presses nothing in a dialog that opens while it is down", async () => {
  const onPress = vi.fn();
  const Sender = () => {
    const [isAnswered, setAnswered] = useState(false);
    return (
      <>
        <AppButton title="Send" onPress={() => setTimeout(() => setAnswered(true), 50)} />
        <AppCenterModal visible={isAnswered}>
          <AppButton title="Undo" onPress={onPress} />
        </AppCenterModal>
      </>
    );
  };
  renderInScreen(<Sender />);
  // The last test's presses are over.
  await wait(500);
  const place = { clientX: 50, clientY: 50, detail: 1 };
  const lift = (name: string) => {
    fireEvent.mouseDown(screen.getByText(name), place);
    fireEvent.click(screen.getByText(name), place);
  };
  fireEvent.pointerDown(screen.getByText('Send'), place);
  lift('Send');
  fireEvent.pointerDown(screen.getByText('Send'), place);
  await wait(100);
  lift('Undo');
  expect(onPress).not.toHaveBeenCalled();
});

test('a modal that is opened again while it fades out keeps its content and reports no dismissal', async () => {
  const onDismiss = vi.fn();
  const modal: { current: ModalHandle | null } = { current: null };
  renderInScreen(
    <PortalHost>
      <ReanimatedCenterModal ref={modal} onDismiss={onDismiss}>
        <AppButton title="Send" />
      </ReanimatedCenterModal>
    </PortalHost>,
  );
  act(() => modal.current?.open());
  await wait(250);
  act(() => modal.current?.close());
  await wait(80);
  act(() => modal.current?.open());
  await wait(300);
  expect(button('Send')).toBeTruthy();
  expect(onDismiss).not.toHaveBeenCalled();

  act(() => modal.current?.close());
  await wait(300);
  expect(screen.queryByText('Send')).toBeNull();
  expect(onDismiss).toHaveBeenCalledTimes(1);
});

test('a dialog keeps to the middle of what the keyboard leaves of the window', () => {
  const [full, half] = [400, 200];
  const seen = Object.assign(new EventTarget(), { offsetTop: 0, height: full, scale: 1 });
  vi.stubGlobal('visualViewport', seen);
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(full);
  renderInScreen(
    <AppCenterModal visible containerStyle={{ borderTopWidth: 7 }}>
      <AppButton title="Save" />
    </AppCenterModal>,
  );
  const box = () => button('Save').closest<HTMLElement>('[style*="border-top-width: 7px"]')?.style.transform;
  expect(box()).toBe('');
  seen.height = half;
  act(() => void seen.dispatchEvent(new Event('resize')));
  expect(box()).toBe('translateY(-100px)');
});

test('a modal over another is a little narrower, until the lower one has gone', () => {
  const widths = createWidths();
  expect([widths.getWidth('a'), widths.getWidth('b'), widths.getWidth('a')]).toEqual([600, 595, 600]);
  widths.onUnmount('a');
  expect(widths.getWidth('b')).toBe(600);
});

test('a double click counts twice on a button that stays, and once on one that gives way to another in its place', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  vi.advanceTimersByTime(600_000);
  const pressed: string[] = [];
  const Form = () => {
    const [isRunning, setRunning] = useState(false);
    const edit = () => {
      pressed.push('Edit');
      setRunning(true);
    };
    return (
      <>
        <AppButton title="More" onPress={() => pressed.push('More')} />
        <AppButton
          title={isRunning ? 'Clock Out' : 'Edit'}
          onPress={isRunning ? () => pressed.push('Clock Out') : edit}
        />
      </>
    );
  };
  renderInScreen(<Form />);
  const click = (name: string) => {
    fireEvent.pointerDown(screen.getByText(name));
    fireEvent.mouseDown(screen.getByText(name));
    fireEvent.click(screen.getByText(name), { detail: 1 });
  };
  for (const name of ['More', 'More']) click(name);
  vi.advanceTimersByTime(600);
  for (const name of ['Edit', 'Clock Out']) click(name);
  expect(pressed).toEqual(['More', 'More', 'Edit']);
});
