import { type Company, NO_COMPANY } from '@/domain/records/company';
import { determineRouteFromState } from './navigationStack';

const company: Company = { pin: 'c', owner: 'owner', name: 'Crew', adminIds: ['admin'] };

test.each([
  ['not known yet', null, company, 'c', 'invites companies', 'owner', undefined],
  ['signed out, with the last company still there', 'INACTIVE', company, 'c', 'invites companies', 'owner', 'auth'],
  ['invitations not loaded', 'ACTIVE', company, 'c', 'companies', 'owner', 'load'],
  ['companies not loaded', 'ACTIVE', company, 'c', 'invites', 'owner', 'load'],
  ['company chosen, not loaded', 'ACTIVE', NO_COMPANY, 'c', 'invites companies', 'owner', 'load'],
  ['company left, still loaded', 'ACTIVE', company, null, 'invites companies', 'owner', 'load'],
  ['no company', 'ACTIVE', NO_COMPANY, null, 'invites companies', 'owner', 'registration'],
  ['owner', 'ACTIVE', company, 'c', 'invites companies', 'owner', 'admin'],
  ['listed admin', 'ACTIVE', company, 'c', 'invites companies', 'admin', 'admin'],
  ['member', 'ACTIVE', company, 'c', 'invites companies', 'member', 'employee'],
  ['user without id', 'ACTIVE', company, 'c', 'invites companies', null, 'employee'],
] as const)('%s', (_, auth, loadedCompany, activePin, loaded, id, stack) => {
  const [hasInvites, hasCompanies] = [loaded.includes('invites'), loaded.includes('companies')];
  expect(determineRouteFromState(auth, loadedCompany, activePin, hasInvites, hasCompanies, { id })).toBe(stack);
});
