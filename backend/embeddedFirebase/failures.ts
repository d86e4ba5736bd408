import { RuleFileError } from './rules/tokens';

/** One clear sentence for what keeps a server from starting or running; nothing for faults of our own. */
export function explainFailure(error: unknown, { port, folder }: { port: number; folder: string }): string | undefined {
  if (error instanceof RuleFileError) return error.message;
  const code = codeOf(error);
  switch (code) {
    case 'EADDRINUSE':
      return `Port ${port} is taken: stop the program that uses it, or choose another with PORT.`;
    case 'EADDRNOTAVAIL':
    case 'ENOTFOUND':
      return 'This machine does not have the address that HOST names.';
    case 'EACCES':
      return error instanceof Error && 'syscall' in error && error.syscall === 'listen'
        ? `This account may not open port ${port}: choose one above 1023 with PORT.`
        : `This account may not use the data folder ${folder}, or not all that is in it: make it the owner, or name another folder with DATA_DIR.`;
    case 'EPERM':
    case 'EROFS':
    case 'ENOTDIR':
    case 'EEXIST':
    case 'SQLITE_CANTOPEN':
    case 'SQLITE_READONLY':
      return `The data folder ${folder} cannot be written; DATA_DIR names another.`;
    case 'SQLITE_BUSY':
      return `Another server is running on the data folder ${folder}.`;
    case 'SQLITE_NOTADB':
    case 'SQLITE_CORRUPT':
      return `The database in ${folder} is damaged: put back the last copy of this folder.`;
    case 'ENOSPC':
    case 'SQLITE_FULL':
      return `The disk with the data folder ${folder} is full. What was confirmed before is safe.`;
    default:
      return code.startsWith('SQLITE_IOERR') ? `The disk with the data folder ${folder} does not work.` : undefined;
  }
}

function codeOf(error: unknown): string {
  if (!(error instanceof Error)) return '';
  // The database gives all of its errors the same code.
  if ('sqliteCodeName' in error) return String(error.sqliteCodeName);
  return 'code' in error ? String(error.code) : '';
}
