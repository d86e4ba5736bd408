import { useState } from 'react';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { EditEmployeeModal, type EmployeeEditorProps } from './EditEmployeeModal';

interface EditEmployeeModalManagerProps extends EmployeeEditorProps {
  /** A member or the owner; may be empty while the editor is closed. */
  userId?: string | null;
}

/** The editor of a person's profile, with a fresh form at every opening. */
export function EditEmployeeModalManager({ userId, ...editor }: EditEmployeeModalManagerProps) {
  const found = useAppSelector((state) => getUser(state, { userId }));
  // A closing sheet keeps its content, and so does one whose member was removed meanwhile.
  const [last, setLast] = useState(found);
  if (found && found !== last) setLast(found);
  const employee = found ?? last;

  const isOpen = editor.visible && employee !== undefined && employee.id === userId;
  const [opening, setOpening] = useState({ isOpen: false, count: 0 });
  if (isOpen !== opening.isOpen) setOpening({ isOpen, count: opening.count + Number(isOpen) });

  if (!employee || opening.count === 0) return null;
  return (
    <EditEmployeeModal
      key={`${employee.id}-${opening.count}`}
      {...editor}
      visible={isOpen}
      employee={employee}
      isStored={found !== undefined}
    />
  );
}
