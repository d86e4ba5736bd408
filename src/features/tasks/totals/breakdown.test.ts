import { plainLaborRate } from '@/domain/pay/laborRates';
import type { LaborRateModification } from '@/domain/records/laborRate';
import { describeLaborRate, getBreakdownSections, hasBreakdown } from './breakdown';

const entry = (duration: number) => ({
  duration,
  cost: 1,
  taskId: null,
  laborRate: plainLaborRate('20'),
  employees: [],
});

test('overtime comes first, and only a holiday off is listed without time', () => {
  const statOff = { 20: entry(0) };
  const breakdown = {
    statOff,
    regular: { 20: entry(1), 25: entry(0) },
    statWorked: { 40: entry(0) },
    overtime: { 30: entry(1) },
  };
  const listed = getBreakdownSections(breakdown).flatMap(({ type, entries }) =>
    entries.map(([rate]) => `${type} ${rate}`),
  );
  expect(listed).toEqual(['overtime 30', 'regular 20', 'statOff 20']);
  expect([hasBreakdown(breakdown), hasBreakdown({ statOff })]).toEqual([true, false]);
});

const overtime: LaborRateModification = { source: 'overtime', modifier: 'percent', value: 1.1, rule: 'addition' };
const premium: LaborRateModification = { source: 'premium', modifier: 'flatAmount', value: '2', rule: 'overwrite' };
const fixed: LaborRateModification = { source: 'task', modifier: 'fixed', value: '30', rule: 'overwrite' };

test.each<[LaborRateModification[], string]>([
  [[{ ...overtime, rule: 'compound' }], '$20.00(Base rate) x 1.1(Overtime)'],
  [[premium, overtime], '$20.00(Base rate) + $2.00(Premium) + $22.00 x 10%(Overtime)'],
  [[premium, fixed, overtime], '$30.00(Task Fixed Rate) + $2.00(Premium) + $30.00 x 10%(Overtime)'],
])('how a rate came about: %#', (modifications, text) => {
  const steps = describeLaborRate({ ...plainLaborRate('20'), modifications }, 'USD');
  expect(steps.map((step) => step.text + step.label).join(' ')).toBe(text);
});
