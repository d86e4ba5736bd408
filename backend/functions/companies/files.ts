/** The store's library takes long to load, and few calls need it. */
async function bucket() {
  const { getStorage } = await import('firebase-admin/storage');
  return getStorage().bucket();
}

export async function deleteFolder(prefix: string): Promise<void> {
  await (await bucket()).deleteFiles({ prefix, force: true });
}

const AT_ONCE = 20;

/** Photos, pictures and recordings have no folder of their company: only its records know them, by their addresses. */
export async function deleteFilesIn(records: unknown): Promise<void> {
  const addresses = JSON.stringify(records).matchAll(
    /(Media|ChatMedia|recordings|CompanyLogos)(?:\/|%2F)([0-9a-f]{36}-\d+)/g,
  );
  const names = [...new Set([...addresses].map(([, folder, name]) => `${folder}/${name}`))];
  if (names.length === 0) return;
  const store = await bucket();
  for (let start = 0; start < names.length; start += AT_ONCE) {
    const some = names.slice(start, start + AT_ONCE);
    await Promise.all(some.map((name) => store.file(name).delete({ ignoreNotFound: true })));
  }
}

const DAY = 86_400_000;

/** Deletes what was stored for a company's folders but got no record, as when an upload broke off. */
export async function deleteLooseFiles(hasRecord: (pin: string, id: string) => Promise<boolean>): Promise<void> {
  const store = await bucket();
  let page: object = { prefix: 'CompanyFiles/', autoPaginate: false, maxResults: AT_ONCE };
  for (;;) {
    const [files, next] = await store.getFiles(page);
    for (const file of files) {
      const { timeCreated = '', metadata } = file.metadata;
      const pin = file.name.split('/')[1] ?? '';
      const isOld = Date.parse(timeCreated) < Date.now() - DAY;
      if (isOld && !(await hasRecord(pin, String(metadata?.id)))) await file.delete({ ignoreNotFound: true });
    }
    if (!next) return;
    page = next;
  }
}
