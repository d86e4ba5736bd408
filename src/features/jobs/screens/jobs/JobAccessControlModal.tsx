import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useWrite } from '@/components/dialogs/useWrite';
import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import { Spinner } from '@/components/feedback/Spinner';
import { Checkbox } from '@/components/inputs/Checkbox';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

/** Whether employees see and add every job, or only see their own. */
export function JobAccessControlModal(modal: DialogFrame) {
  const dispatch = useAppDispatch();
  const { openJobAccess } = useAppSelector(getCompany);
  const { busy: saving, write } = useWrite();

  const toggle = () =>
    write(() => dispatch(updateCompany({ openJobAccess: !openJobAccess })), {
      failure: { title: t('common:network_error'), message: t('common:network_error_message') },
    });

  return (
    <AppCenterModal
      {...modal}
      tapToDismiss
      containerStyle={styles.box}
      headerComponent={() => (
        <ModalTitleHeader title={t('job:job_access_control_option_title')} onRequestClose={modal.onRequestClose} />
      )}
    >
      <View style={[AppTheme.section, styles.gap]}>
        <Text style={AppTheme.textMeta}>{t('job:job_access_control_option')}</Text>
        <ChoiceSurface
          role="checkbox"
          aria-checked={!openJobAccess}
          onPress={toggle}
          style={[AppTheme.greyArea, AppTheme.row, styles.gap]}
        >
          <Checkbox active={!openJobAccess} />
          <Text style={[AppTheme.subtitleMedium, AppTheme.flex]}>{t('common:enabled')}</Text>
          {saving && <Spinner />}
        </ChoiceSurface>
      </View>
    </AppCenterModal>
  );
}

const styles = StyleSheet.create({ box: { maxWidth: 420 }, gap: { gap: spacing('md') } });
