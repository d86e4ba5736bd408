import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Spinner } from '@/components/feedback/Spinner';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { Instruction } from '@/domain/records/instruction';
import { EmployeeModal } from '@/features/employees/views';
import { t } from '@/i18n';
import { AssignedRow } from './AssignedRow';
import { InstructionMediaList } from './InstructionMediaList';

export interface InstructionItemSettings {
  /** Shows the done mark. */
  showCompletion?: boolean;
  editable?: boolean;
  /** The mark was pressed. */
  onEdit?: (instruction: Instruction) => void;
  /** The id of the instruction whose mark is being saved. */
  editInstructionLoading?: string | null;
  /** Without it there is no reply link. */
  openChat?: (instruction: Instruction) => void;
}

interface InstructionItemProps extends InstructionItemSettings {
  instruction?: Instruction;
  /** No gap below. */
  lastItem?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A saved instruction. */
export function InstructionItem({ instruction, lastItem, style, openChat, ...completion }: InstructionItemProps) {
  if (!instruction) return null;
  const { text, media, replies, assignedEmployees } = instruction;
  return (
    <View style={[AppTheme.instructionContainer, !lastItem && styles.gap, style]}>
      <View style={styles.top}>
        <View style={styles.content}>
          {!!text && <Text selectable>{text}</Text>}
          <InstructionMediaList media={media} style={!!text && styles.media} />
          {openChat && (
            <QuietSurface slop="large" role="link" onPress={() => openChat(instruction)} style={styles.reply}>
              <Text style={[AppTheme.subtitleSmall, styles.link]}>{describeReplies(replies)}</Text>
            </QuietSurface>
          )}
        </View>
        {completion.showCompletion && <Completion {...completion} instruction={instruction} />}
      </View>
      {!!assignedEmployees?.length && <Assigned userIds={assignedEmployees} />}
    </View>
  );
}

function describeReplies(count = 0): string {
  if (count <= 0) return t('common:reply');
  return count === 1 ? t('common:replies_count_single') : t('common:replies_count', { count: String(count) });
}

function Completion(props: InstructionItemSettings & { instruction: Instruction }) {
  const { instruction, editable, onEdit } = props;
  const isSaving = props.editInstructionLoading === instruction.id;
  const mark = instruction.isMarked ? (
    <AnimatedCheck size={CHECK_SIZE} />
  ) : (
    <Icon svgId={SvgIds.check} size={26} tint={colors.lightGreyUnderlay} />
  );
  return (
    <ChoiceSurface
      role="checkbox"
      aria-checked={instruction.isMarked === true}
      accessibilityLabel={instruction.text || t('common:done')}
      slop="small"
      hoverStyle={null}
      busy={isSaving}
      disabled={!editable && !onEdit}
      onPress={isSaving ? undefined : () => onEdit?.(instruction)}
      style={[AppTheme.alignCenter, styles.check]}
    >
      {isSaving ? <Spinner /> : mark}
    </ChoiceSurface>
  );
}

function Assigned({ userIds }: { userIds: string[] }) {
  const [visible, toggle] = useModalState();
  return (
    <>
      <AssignedRow userIds={userIds} onPress={toggle(true)} />
      <EmployeeModal
        title={t('common:assigned_employees')}
        userIds={userIds}
        visible={visible}
        onRequestClose={toggle(false)}
      />
    </>
  );
}

const CHECK_SIZE = 32;

const styles = StyleSheet.create({
  gap: { marginBottom: spacing('sm') },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing('sm') },
  content: { flex: 1, minWidth: 0, gap: spacing('xs') },
  media: { marginTop: spacing('xs') },
  reply: { alignSelf: 'flex-start' },
  link: { color: colors.highlight },
  check: { width: CHECK_SIZE, height: CHECK_SIZE, margin: -spacing('xs'), borderRadius: CHECK_SIZE / 2 },
});
