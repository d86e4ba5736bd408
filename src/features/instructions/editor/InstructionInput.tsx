import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, type TextInput, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { Icon, SvgIds } from '@/components/icons/Icon';
import type { PickedMedia } from '@/components/media/mediaOptions';
import { Upload } from '@/components/media/Upload';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { Instruction, InstructionMedia } from '@/domain/records/instruction';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { uploadFile } from '@/services/files/fileStorage';
import { instructionHasContent, instructionHasMedia } from '../instruction';
import { AssignedRow } from '../list/AssignedRow';
import { InstructionMediaList } from '../list/InstructionMediaList';
import { MultilineInput } from './MultilineInput';
import type { OnUpload } from './useSaveAfterUploads';

/** Entries are named by id: their position may change while an upload runs. */
export interface InstructionEvents {
  onChangeText: (id: string, text: string) => void;
  onAddMedia: (id: string, media: InstructionMedia[]) => void;
  onDeleteMedia: (id: string, media: InstructionMedia[]) => void;
  onDelete: (id: string) => void;
}

interface InstructionInputProps extends InstructionEvents {
  instruction: Instruction;
  placeholder?: string;
  onUpload?: OnUpload;
  /** Without it there is no assign row. */
  onAssign?: () => void;
}

/** The card on which one instruction is edited. */
export function InstructionInput({ instruction, onAssign, ...props }: InstructionInputProps) {
  const { id } = instruction;
  const { placeholder = t('common:describe_your_instruction') } = props;
  const alert = useAlert();
  const field = useRef<TextInput>(null);
  const [text, setText] = useState(instruction.text ?? '');
  const [focused, setFocused] = useState(false);
  const { uploading, upload } = useImageUploads((media) => props.onAddMedia(id, media));
  const write = useOverlappingWrites();

  const [startsEmpty] = useState(!instructionHasContent(instruction));
  useEffect(() => {
    if (!startsEmpty) return;
    const timer = setTimeout(() => field.current?.focus(), 1);
    return () => clearTimeout(timer);
  }, [startsEmpty]);

  const addImages = (picked: PickedMedia[]) => {
    const arrival = upload(picked);
    props.onUpload?.(arrival);
    const failure = { title: t('errors:image_upload_failed_title'), message: t('errors:image_upload_failed_message') };
    void write(() => arrival, { failure });
  };
  const remove = async () => {
    const isEmpty = !text.trim() && !instructionHasMedia(instruction);
    if (isEmpty || (await confirmDeleteItem(alert, t))) props.onDelete(id);
  };
  const removeImage = (image: InstructionMedia) =>
    alert(t('translation:delete_media_title'), t('translation:delete_media_message'), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), style: 'destructive', onPress: () => props.onDeleteMedia(id, [image]) },
    ]);

  return (
    <View style={[AppTheme.instructionContainer, styles.card, focused && styles.focused]}>
      <Pressable aria-hidden tabIndex={-1} onPress={() => field.current?.focus()} style={StyleSheet.absoluteFill} />
      <View pointerEvents="box-none" style={styles.top}>
        <MultilineInput
          {...surface({ focus: 'none' })}
          ref={field}
          value={text}
          placeholder={placeholder}
          accessibilityLabel={placeholder}
          onChangeText={(typed) => {
            setText(typed);
            props.onChangeText(id, typed);
          }}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={styles.field}
        />
        <Upload t={t} icon={SvgIds.camera} hideText disableVideo onImagePicked={addImages} onReading={props.onUpload} />
        <QuietSurface slop="small" accessibilityLabel={t('common:delete')} onPress={remove} style={styles.remove}>
          <Icon svgId={SvgIds.close} size={iconSize('sm')} tint={colors.empty} />
        </QuietSurface>
      </View>
      <InstructionMediaList
        media={instruction.media}
        loadingMedia={uploading}
        onDelete={removeImage}
        style={styles.media}
      />
      {onAssign && <AssignedRow userIds={instruction.assignedEmployees} onPress={onAssign} />}
    </View>
  );
}

/** The images of one pick arrive together or not at all. */
function useImageUploads(onUploaded: (media: InstructionMedia[]) => void) {
  const [uploading, setUploading] = useState<InstructionMedia[]>([]);
  const upload = async (picked: PickedMedia[]) => {
    const images = picked.map((image): InstructionMedia => ({ ...image, id: generateUid(), type: 'image' }));
    setUploading((running) => [...images, ...running]);
    try {
      onUploaded(
        await Promise.all(images.map(async (image) => ({ ...image, uri: (await uploadFile(image.uri)).uri }))),
      );
    } finally {
      setUploading((running) => running.filter((image) => !images.includes(image)));
    }
  };
  return { uploading, upload };
}

const styles = StyleSheet.create({
  card: { marginBottom: spacing('sm') },
  focused: { borderColor: colors.highlight, boxShadow: `inset 0 0 0 1px ${colors.highlight}` },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing('lg') },
  field: { flex: 1, minWidth: 0 },
  remove: { marginTop: 1 },
  media: { marginTop: spacing('sm') },
});
