import { DEFAULT_CUSTOM_EXPORT_SETTINGS as DEFAULTS } from '@/domain/exports/exportSettings';
import { columnsOf, isIncluded, SECTIONS, toggleColumn, toggleSection } from './sections';

test('every section but the last can be switched off', () => {
  const left = SECTIONS.reduce((settings, { name }) => toggleSection(settings, name) ?? settings, DEFAULTS);
  expect(SECTIONS.filter(({ name }) => left[name].enabled)).toMatchObject([{ name: 'ratesSummary' }]);
});

test('a column brings its section back with the other columns as they were, and never takes it away', () => {
  const off = { ...DEFAULTS, jobSummary: { ...DEFAULTS.jobSummary, enabled: false } };
  expect(isIncluded(off, 'jobSummary', 'totalCost')).toBe(false);
  expect(toggleColumn(off, 'jobSummary', 'totalCost')).toEqual(DEFAULTS);

  const shown = columnsOf(DEFAULTS, 'jobSummary').filter((column) => isIncluded(DEFAULTS, 'jobSummary', column));
  const { jobSummary } = shown.reduce((settings, column) => toggleColumn(settings, 'jobSummary', column), DEFAULTS);
  expect([jobSummary.enabled, Object.values(jobSummary.include).some(Boolean)]).toEqual([true, false]);
});
