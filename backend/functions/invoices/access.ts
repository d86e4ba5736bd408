import type { Company } from '@/domain/records/company';
import type { Invoice } from '@/domain/records/invoice';
import { accessOf } from '../companies/membership';
import { readCompany, readEmployee } from '../companies/records';
import { refusal } from '../shared/callers';

/** The company, for whoever may work on the invoice. Members who are no admins have only those that they started. */
export async function requireInvoiceAccess(
  pin: string,
  uid: string,
  invoice: Pick<Invoice, 'createdBy'> | undefined,
): Promise<Company> {
  const [company, employee] = await Promise.all([readCompany(pin), readEmployee(pin, uid)]);
  const access = accessOf(company, uid, employee);
  if (!company || !access?.invoices || (access.role === 'employee' && invoice?.createdBy !== uid)) {
    throw refusal('permission-denied', 'permission-denied');
  }
  return company;
}
