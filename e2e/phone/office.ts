// What the owner of the demo company does at a desk: `office.ts <port> <path> [changes]` changes a record and prints it.
import { signInWithEmailAndPassword } from 'firebase/auth';
import { get, ref, update } from 'firebase/database';
import { openServices } from '../../backend/embeddedFirebase/suite/client';
import { OWNER, PASSWORD } from '../../backend/seed/people';

const [port, path, changes] = process.argv.slice(2);
const { auth, database } = openServices({ port: Number(port) }, 'office');
await signInWithEmailAndPassword(auth, OWNER.email, PASSWORD);
const record = ref(database, path);
if (changes) await update(record, JSON.parse(changes));
console.log(JSON.stringify((await get(record)).val()));
process.exit();
