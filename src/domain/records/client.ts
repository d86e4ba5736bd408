/**
 * A person or business that jobs are done for and invoices are sent to. Every member may read it, as jobs show its name; the
 * screens of clients open with `hasClientsAccess`. `backend/rules/firestore.rules` tells who may change it.
 */
export interface Client {
  id: string;
  name: string;
  businessName: string;
  description: string;
  email: string;
  phoneNumber: string;
  address1: string;
  address2: string;
  city: string;
  state: string;
  postalCode: string;
  country: string;
  createdAt: number;
  /** Deleted clients stay, so that jobs and invoices still find them. */
  deleted?: boolean;
}
