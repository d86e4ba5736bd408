/**
 * Tells how many milliseconds this process has worked since. While other programs have the processor it does not, and what
 * its threads do at the same time counts once.
 */
export function measureWork(): () => number {
  const [start, before] = [performance.now(), process.cpuUsage()];
  return () => {
    const { user, system } = process.cpuUsage(before);
    return Math.min(performance.now() - start, (user + system) / 1000);
  };
}
