import { comeFrom, openSocket, signUp, times } from '../embeddedFirebase/testing/wire';

const ACCOUNTS = 10;
/** Device tokens in one write. Where a server has little room left, it takes only small ones. */
const SIZES = [450, 7];

/** One household has hundreds of networks of the newer kind. Each of these stores device tokens for as long as it may. */
export async function fillFromNetworks(port: number, networks = 7): Promise<void> {
  const arrive = async (network: number) => {
    comeFrom(`2001:db8:0:${network}::1`);
    const who = await signUp(port);
    return { ...who, ...(await openSocket(port, who)) };
  };
  const fill = async ({ uid, ask }: Awaited<ReturnType<typeof arrive>>) => {
    for (const size of SIZES) {
      for (let answer = 'ok', i = 0; answer === 'ok'; i++) {
        const tokens = times(size, (k) => [`d${size}-${i}-${k}`, `${i}-${k}`.padEnd(2000, 'x')]);
        answer = await ask('m', { p: `DeviceTokens/${uid}`, d: Object.fromEntries(tokens) });
      }
    }
  };
  const filling: Promise<void>[] = [];
  for (let i = 0; i < ACCOUNTS; i++) {
    for (let network = 1; network <= networks; network++) filling.push(fill(await arrive(network)));
  }
  await Promise.all(filling);
}
