/** The e-mail addresses a company has invited, in lower case. */
export interface CompanyEmailInvite {
  emails: string[];
}

/** The same for one address, which its owner may read. */
export interface Invitation {
  pin: string;
  email: string;
}

/** A company that invited the signed-in user. */
export interface CompanyInvite {
  pin: string;
  name: string;
  logo?: string | null;
}

/** The link with which anybody may join a company until it expires. */
export interface CompanyInviteLink {
  uid: string;
  link: string;
  /** Milliseconds since the epoch, or date text. */
  expiry: number | string;
}
