import { comeFrom, openSocket, signUp, type Stranger, times } from '../embeddedFirebase/testing/wire';

const ACCOUNTS = 10;
/** Device tokens in one write. Where a server has little room left, it takes only small ones. */
const SIZES = [450, 7];

/** Stores device tokens of so many letters for as long as the account may. */
export async function fillAccount(who: Stranger, ask: Ask, sizes = SIZES, letters = 2000): Promise<void> {
  for (const size of sizes) {
    for (let answer = 'ok', i = 0; answer === 'ok'; i++) {
      const tokens = times(size, (k) => [`d${size}-${i}-${k}`, `${i}-${k}`.padEnd(letters, 'x')]);
      answer = await ask('m', { p: `DeviceTokens/${who.uid}`, d: Object.fromEntries(tokens) });
    }
  }
}

type Ask = Awaited<ReturnType<typeof openSocket>>['ask'];

/** One household has hundreds of networks of the newer kind. */
export async function fillFromNetworks(port: number, networks = 7): Promise<void> {
  const filling: Promise<void>[] = [];
  for (let i = 0; i < ACCOUNTS; i++) {
    for (let network = 1; network <= networks; network++) {
      comeFrom(`2001:db8:0:${network}::1`);
      const who = await signUp(port);
      const { ask } = await openSocket(port, who);
      filling.push(fillAccount(who, ask));
    }
  }
  await Promise.all(filling);
}
