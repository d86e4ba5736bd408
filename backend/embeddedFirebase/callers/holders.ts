/**
 * Whose a row is, in SQL: the id of an account, or of a company, which is that of its first owner's account. Nothing when it is
 * nobody's. `row` stands before the names of columns. Nearly all paths name it in their second place.
 */
export const holderOf = {
  record: (row: string) => `coalesce(${row}json ->> '$.account', ${row}key)`,
  value: (row: string) => `
    CASE substr(${row}path, 2, instr(substr(${row}path, 2), '/') - 1)
      WHEN 'TokenHolders' THEN ${row}json ->> '$.uid'
      WHEN 'PendingEmployees' THEN ${row}json ->> '$.pin'
      WHEN 'Limits' THEN NULL
      ELSE ${second(`substr(${row}path, 2)`)}
    END`,
  document: (row: string) => `
    CASE ${row}collection
      WHEN 'Notifications' THEN ${row}fields ->> '$.company.stringValue'
      WHEN 'Outbox' THEN ${row}fields ->> '$.data.mapValue.fields.companyPin.stringValue'
      WHEN 'Invitations' THEN ${row}fields ->> '$.pin.stringValue'
      WHEN 'CompanyInviteLinks' THEN ${row}fields ->> '$.pin.stringValue'
      WHEN 'AppVersion' THEN NULL
      ELSE ${second(`${row}collection || '/' || ${row}id`)}
    END`,
  file: (row: string) => `${row}json ->> '$.metadata.uploader'`,
  event: (row: string) => second(`substr(${row}record, instr(${row}record, '/') + 1)`),
};

/** The second part of a path, nothing where it has one only. */
function second(path: string): string {
  const rest = `substr(${path}, instr(${path}, '/') + 1)`;
  return `CASE WHEN instr(${path}, '/') > 0 THEN substr(${rest}, 1, instr(${rest} || '/', '/') - 1) END`;
}
