import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useToast } from '@/components/feedback/toast';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { CardPage } from '@/components/screen/CardPage';
import { ListHeader } from '@/components/settings/ListHeader';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { CustomExportSettings } from '@/domain/records/exportSettings';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getFeatures, selectCustomExportSettings, selectUnavailableExportColumns } from '@/store/selectors';
import { IncludeOptionDropdown } from './layout/IncludeOptionDropdown';
import { columnsOf, isIncluded, type SectionName, SECTIONS, toggleColumn, toggleSection } from './layout/sections';

const TIME_FORMATS = [
  { timeFormat: 'hours', label: 'Hours' },
  { timeFormat: 'hoursMinutes', label: 'Hours & minutes' },
] as const;

/** The layout of the timesheet report. Every press counts at once, and stays on this device. */
export function CustomizeExportScreen() {
  const toast = useToast();
  const dispatch = useAppDispatch();
  const settings = useAppSelector(selectCustomExportSettings);
  const unavailable = useAppSelector(selectUnavailableExportColumns);
  const hasTimeOff = useAppSelector((state) => getFeatures(state).timeOff);
  const update = (customExportSettings: CustomExportSettings) =>
    dispatch({ type: ActionTypes.UPDATE_CUSTOM_EXPORT_SETTINGS, customExportSettings });
  function pressSection(name: SectionName): void {
    const next = toggleSection(settings, name);
    if (next) update(next);
    else toast.show(t('errors:at_least_one_section_enabled'));
  }

  return (
    <CardPage>
      <ListHeader title={t('export:report_sections')} style={styles.header} />
      {SECTIONS.map(({ name, title }) => {
        const columns = columnsOf(settings, name).filter((column) => !unavailable.includes(column));
        return (
          <View key={name} role="group" aria-label={t(title)} style={styles.block}>
            <CheckboxLabel
              label={t(title)}
              labelStyle={AppTheme.settingTitle}
              description={t(`${title}_desc`)}
              active={settings[name].enabled}
              editable={name !== 'timeOffSummary' || hasTimeOff}
              onPress={() => pressSection(name)}
              style={styles.choice}
            />
            {columns.length > 0 && (
              <IncludeOptionDropdown
                columns={columns}
                isActive={(column) => isIncluded(settings, name, column)}
                onPress={(column) => update(toggleColumn(settings, name, column))}
              />
            )}
          </View>
        );
      })}

      <ListHeader title={t('common:settings')} style={styles.header} />
      <View style={styles.block}>
        <View style={styles.texts}>
          <Text style={AppTheme.settingTitle}>{t('export:formatting')}</Text>
          <Text style={AppTheme.textMeta}>{t('export:formatting_desc')}</Text>
        </View>
        <View role="radiogroup" aria-label={t('export:time_format')} style={styles.formats}>
          <Text style={[AppTheme.textMedium, AppTheme.flex]}>{t('export:time_format')}</Text>
          {TIME_FORMATS.map(({ timeFormat, label }) => (
            <ButtonSmall
              key={timeFormat}
              role="radio"
              aria-checked={timeFormat === settings.formatting.timeFormat}
              lightStyle={timeFormat !== settings.formatting.timeFormat}
              label={label}
              onPress={() => update({ ...settings, formatting: { timeFormat } })}
            />
          ))}
        </View>
      </View>
    </CardPage>
  );
}

const styles = StyleSheet.create({
  header: { paddingTop: spacing('xl'), paddingBottom: spacing('md') },
  block: { ...AppTheme.section, ...AppTheme.borderLightTop, gap: spacing('md') },
  choice: { alignItems: 'flex-start' },
  texts: { gap: spacing('xs') },
  formats: { ...AppTheme.row, gap: spacing('sm') },
});
