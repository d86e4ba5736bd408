import { type Company, NO_COMPANY } from '@/domain/records/company';
import { determineRouteFromState } from './navigationStack';

const company: Company = { pin: 'c', owner: 'owner', name: 'Crew', adminIds: ['admin'] };

test.each([
  ['not known yet', null, company, 'c', true, 'owner', undefined],
  ['signed out, with the last company still there', 'INACTIVE', company, 'c', true, 'owner', 'auth'],
  ['lists not loaded', 'ACTIVE', company, 'c', false, 'owner', 'load'],
  ['company chosen, not loaded', 'ACTIVE', NO_COMPANY, 'c', true, 'owner', 'load'],
  ['company left, still loaded', 'ACTIVE', company, null, true, 'owner', 'load'],
  ['no company', 'ACTIVE', NO_COMPANY, null, true, 'owner', 'registration'],
  ['owner', 'ACTIVE', company, 'c', true, 'owner', 'admin'],
  ['listed admin', 'ACTIVE', company, 'c', true, 'admin', 'admin'],
  ['member', 'ACTIVE', company, 'c', true, 'member', 'employee'],
  ['user without id', 'ACTIVE', company, 'c', true, null, 'employee'],
] as const)('%s', (_, auth, loadedCompany, activePin, loaded, id, stack) => {
  expect(determineRouteFromState(auth, loadedCompany, activePin, loaded, true, { id })).toBe(stack);
  if (!loaded) expect(determineRouteFromState(auth, loadedCompany, activePin, true, false, { id })).toBe(stack);
});
