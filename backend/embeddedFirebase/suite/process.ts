// The suite's server as a process of its own, to be killed: node --import tsx process.ts folder [port firestorePort]
import { startSuiteServer } from './server';

const [folder = '', port, firestorePort] = process.argv.slice(2);
const server = await startSuiteServer(folder, { port: Number(port ?? 0), firestorePort: Number(firestorePort ?? 0) });
console.log(JSON.stringify({ port: server.port, firestorePort: server.firestorePort }));
