import type { ChatMediaItem, ChatMessage } from '@/domain/records/chat';
import { generateUid } from '@/domain/utils/ids';
import { uploadChatMedia, uploadFile } from '@/services/files/fileStorage';
import { dropKeptFiles, keepFile, reopenKeptFile } from '@/services/files/keptFiles';

// A picked file is gone after a restart, so the app keeps a copy until its message is sent or deleted.

export const hasLocalMedia = ({ messageMedia }: ChatMessage) => messageMedia?.some(({ local }) => local) ?? false;

/** Where there is no room for a copy, the message is sent all the same. */
export const keepMedia = (message: ChatMessage) =>
  mapLocal(message, async (item, name) => ({
    ...item,
    uri: await keepFile('chat', name, item.uri).catch(() => item.uri),
  }));

/** The addresses of an earlier run lead nowhere. */
export const reopenMedia = (message: ChatMessage) =>
  mapLocal(message, async (item, name) => ({
    ...item,
    uri: (await reopenKeptFile('chat', name).catch(() => undefined)) ?? item.uri,
  }));

/** The message takes each address as it comes, so that another try goes on with the files that are left. */
export async function uploadMedia(holder: { readonly pin: string; message: ChatMessage }): Promise<void> {
  const uploads = (holder.message.messageMedia ?? []).map(async (item, index) => {
    if (!item.local) return;
    const { local: _local, ...stored } = { ...item, ...(await upload(item, holder.pin)) };
    const items = holder.message.messageMedia?.map((other, at) => (at === index ? stored : other));
    holder.message = { ...holder.message, messageMedia: items };
  });
  const failed = (await Promise.allSettled(uploads)).find(({ status }) => status === 'rejected');
  if (failed?.status === 'rejected') throw failed.reason;
}

const upload = (item: ChatMediaItem, companyPin: string) =>
  item.type === 'audio'
    ? uploadFile(item.uri, 'recordings', { companyPin, ext: item.ext })
    : uploadChatMedia(item.uri, generateUid(), item.type === 'video');

/** What cannot be dropped now goes at the next start. */
export const dropMedia = (isOver: (messageId: string) => boolean) =>
  dropKeptFiles('chat', (name) => isOver(name.slice(0, name.lastIndexOf('-')))).catch(() => {});

async function mapLocal<Message extends ChatMessage>(
  message: Message,
  change: (item: ChatMediaItem, name: string) => Promise<ChatMediaItem>,
): Promise<Message> {
  const items = (message.messageMedia ?? []).map(async (item, index) =>
    item.local ? change(item, `${message.id}-${index}`) : item,
  );
  return { ...message, messageMedia: await Promise.all(items) };
}
