import { randomUUID } from 'node:crypto';
import { ExportFormats } from '@/domain/constants';
import { accessOf } from '../companies/membership';
import { loadPeople, type People } from '../companies/people';
import { admitRecipient, answersTo, quote } from '../outgoing/recipients';
import { refusal } from '../shared/callers';
import type { Fields } from '../shared/input';
import { type DocumentFile, type FileReply, mailDocument, toFileName, toReply } from './delivery';
import { type Asker, makeInTurn } from './pace';
import { loadReport, type Report } from './report';
import { writeReportCsv } from './reportCsv';
import { readReportRequest, type ReportRequest } from './reportRequest';

/** Mails a timesheet report and returns it. Without the right to wages it can be the caller's own only. */
export async function exportPayPeriod(body: Fields, uid: string, asker: Asker): Promise<FileReply> {
  const asked = readReportRequest(body);
  const people = await loadPeople(asked.pin);
  const access = people && accessOf(people.company, uid, people.employees[uid] ?? null);
  if (!people || !access || (!access.wages && asked.employeeIds.some((id) => id !== uid))) {
    throw refusal('permission-denied', 'permission-denied');
  }
  const mayMail = await admitRecipient(people.company, uid, asked.email);
  const request = access.wages ? asked : { ...asked, employeeIds: [uid] };
  const { file, subject, text } = await makeInTurn(asker, () => makeReport(request, people));
  const replyTo = await answersTo(uid);
  const mail = { key: `report-${randomUUID()}`, kind: 'report', to: request.email, replyTo, subject, text };
  // Whoever is about to run the payroll can still take the file.
  const isSent =
    mayMail &&
    (await mailDocument(mail, file).then(
      () => true,
      () => false,
    ));
  return { ...toReply(file), ...(!isSent && { unsent: true }) };
}

async function makeReport(request: ReportRequest, people: People) {
  const report = await loadReport(request, people);
  const { company, period, filters, subjects } = report;
  const name = quote(company.name);
  const about = subjects.length > 0 ? ` of ${subjects.map(quote).join(', ')}` : '';
  return {
    file: await writeReport(request, report),
    subject: `Timesheet report${about} for ${period}: ${name}`,
    text: `The timesheet report of ${name} for ${period} is attached.\n\n${filters.map(quote).join(' · ')}\n`,
  };
}

async function writeReport({ format, range }: ReportRequest, report: Report): Promise<DocumentFile> {
  const { subjects, company } = report;
  const name = toFileName(['Timesheets', ...subjects, range.start, 'to', range.end, company.name], format);
  if (format === ExportFormats.CSV) return { name, type: 'text/csv', data: await writeReportCsv(report) };
  // Loaded late: most runs of the functions draw nothing.
  const { drawReport } = await import('./pdf/report');
  return { name, type: 'application/pdf', data: await drawReport(report) };
}
