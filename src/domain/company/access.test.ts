import { hasAccess } from './access';

test.each([
  ['admin without settings', true, undefined, undefined, [true, true, true]],
  ['admin whose own wages are off', true, { wages: false }, { wages: true }, [false, true, true]],
  ['admin of a company with wages off', true, {}, { wages: false }, [false, true, true]],
  ['member with defaults', false, { wages: true }, { clients: 'edit', invoices: 'none' }, [false, true, false]],
  ['member whose own entry decides', false, { clients: 'none' }, { clients: 'edit' }, [false, false, false]],
] as const)('%s', (_, isAdmin, access, employeeAccess, granted) => {
  const kinds = ['wages', 'clients', 'invoices'] as const;
  expect(kinds.map((kind) => hasAccess(isAdmin, access, employeeAccess, kind))).toEqual(granted);
});
