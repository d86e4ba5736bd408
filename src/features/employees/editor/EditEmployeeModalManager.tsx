import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { useLastValue } from '@/components/hooks/hooks';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { EditEmployeeModal, type EmployeeEditorProps } from './EditEmployeeModal';

interface EditEmployeeModalManagerProps extends EmployeeEditorProps {
  /** A member or the owner; may be empty while the editor is closed. */
  userId?: string | null;
}

const Editor = withFreshStart(EditEmployeeModal);

/** The editor of a person's profile, with a fresh form at every opening. */
export function EditEmployeeModalManager({ userId, ...editor }: EditEmployeeModalManagerProps) {
  const found = useAppSelector((state) => getUser(state, { userId }));
  // A closing sheet keeps its content, and so does one whose member was removed meanwhile.
  const employee = useLastValue(found);

  if (!employee) return null;
  const visible = editor.visible && employee.id === userId;
  return <Editor key={employee.id} {...editor} visible={visible} employee={employee} />;
}
