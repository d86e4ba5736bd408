import { buffer } from 'node:stream/consumers';
import PDFDocument from 'pdfkit';
import { PrivacyLevels } from '@/domain/constants';
import { DAY_MS } from '@/domain/dates/dates';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { type PictureName, readPicture, typeOfPicture, upload } from './uploads';

type Content = { picture: PictureName } | { paragraphs: string[] } | { rows: string[] };

type Folder = Pick<FileFolder, 'id' | 'name'> & {
  isForAdmins?: boolean;
  files: [name: string, daysAgo: number, Content][];
};

/** Those without a name belong to the job of their id. */
const folders: Folder[] = [
  {
    id: 'demo-wharf',
    files: [
      ['Roof plan', 24, { picture: 'roof-plan.png' }],
      [
        'Permit',
        22,
        { paragraphs: ['New roof on the front building of 18 Wharf Street.', 'Work from 7:00 to 18:00.'] },
      ],
      ['Materials', 20, { rows: ['Item,Amount', 'Shingles,136 bundles', 'Underlayment,14 rolls', 'Ridge vents,7'] }],
      ['Soft rafters', 1, { picture: 'rafters.jpg' }],
    ],
  },
  {
    id: 'demo-gym',
    files: [
      ['Skylights', 12, { rows: ['Place,Width,Length', 'North,4 ft,8 ft', 'South,4 ft,8 ft', 'Stairs,2 ft,4 ft'] }],
    ],
  },
  { id: 'demo-mill', files: [['Finished roof', 3, { picture: 'shed.jpg' }]] },
  {
    id: 'demo-safety',
    name: 'Safety',
    files: [
      ['Working at height', 40, { paragraphs: ['Clip in before you leave the ladder.', 'Come down in strong wind.'] }],
      ['Harness check', 6, { paragraphs: ['Look at webbing, seams and buckles.', 'After a fall, hand it in.'] }],
    ],
  },
  {
    id: 'demo-contracts',
    name: 'Contracts',
    isForAdmins: true,
    files: [
      [
        'Harbour Housing',
        30,
        { paragraphs: ['Labor by the hour, materials at cost.', 'Invoices are due in 30 days.'] },
      ],
      ['Scaffold hire', 26, { paragraphs: ['Front building, $430 a week.', 'Taken down at three days of notice.'] }],
    ],
  },
];

/** Stores the files of jobs and folders. Answers with their records, by the paths of their documents. */
export async function makeFiles(pin: string, now: number): Promise<Record<string, object>> {
  const documents: Record<string, object> = {};
  let bytes = 0;
  for (const { id: parent, isForAdmins, files, ...named } of folders) {
    const privacy = isForAdmins ? PrivacyLevels.ADMIN : PrivacyLevels.PUBLIC;
    let updated = 0;
    for (const [index, [name, daysAgo, content]] of files.entries()) {
      const [id, time] = [`${parent}-file-${index + 1}`, now - daysAgo * DAY_MS];
      const { data, ext, mimeType } = await render(name, content);
      const ref = `CompanyFiles/${pin}/${parent}/${id}-${time}`;
      const url = await upload(ref, data, mimeType, id);
      const [size, created] = [String(data.length), new Date(time).toISOString()];
      const file: FileRecord = { id, name, ext, url, mimeType, size, parent, ref, created, privacy };
      documents[`CompanyFiles/${pin}/Files/${id}`] = file;
      bytes += data.length;
      updated = Math.max(updated, time);
    }
    const folder = { ...named, privacy, numberOfFiles: files.length, updated };
    documents[`CompanyFileFolders/${pin}/FileFolders/${parent}`] = folder;
  }
  return { ...documents, [`StorageUsed/${pin}`]: { bytes } };
}

async function render(title: string, content: Content) {
  if ('picture' in content) {
    const { picture } = content;
    return { data: readPicture(picture), ext: picture.slice(-3), mimeType: typeOfPicture(picture) };
  }
  if ('rows' in content) return { data: Buffer.from(content.rows.join('\n')), ext: 'csv', mimeType: 'text/csv' };
  const pdf = new PDFDocument().fontSize(22).text(title).fontSize(12);
  for (const paragraph of content.paragraphs) pdf.moveDown().text(paragraph);
  pdf.end();
  return { data: await buffer(pdf), ext: 'pdf', mimeType: 'application/pdf' };
}
