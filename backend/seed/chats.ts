import { TASK_CHAT, TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { members, OWNER } from './people';
import { type PictureName, uploadPicture } from './uploads';

const HOUR = 3_600_000;

const idOf = (name: string) => `demo-${name}`;
const everybody = [OWNER.uid, ...members.map(({ employee }) => employee.id)];

interface Extras {
  /** Who chose which emoji. */
  reactions?: Record<string, string[]>;
  isAnnounced?: boolean;
  isUnread?: boolean;
}

type Line = [hoursAgo: number, sender: string, content: string | { picture: PictureName }, extras?: Extras];

const conversations: [Chat, Line[]][] = [
  [
    { id: TEAM_CHAT_ID, users: [] },
    [
      [
        74,
        'olivia',
        'The Old Mill shed is signed off. Thank you all, the client was delighted.',
        { reactions: { '🙌': ['tomasz', 'aisha', 'jonas', 'ines'] } },
      ],
      [51, 'ines', 'Please check your hours before the 15th, so that pay goes out on time.'],
      [
        27,
        'marcus',
        'Safety meeting on Friday, 7:15 in the workshop. Bring your harness for the check.',
        { isAnnounced: true, reactions: { '👍': ['ben', 'luca', 'sofia', 'daniel', 'grace'] } },
      ],
      [26.5, 'jonas', 'Has anybody seen the long spirit level?'],
      [26.2, 'sofia', 'It is in the blue van, behind the seats.', { reactions: { '🙏': ['jonas'] } }],
      [3, 'marcus', 'Wind picks up after two. Tie everything down before you leave the roof.'],
    ],
  ],
  [
    {
      id: 'demo-wharf-crew',
      name: 'Wharf Street crew',
      users: ['tomasz', 'aisha', 'ben', 'luca', 'priya', 'marcus', 'olivia'].map(idOf),
    },
    [
      [29, 'tomasz', 'The yard side is stripped. Two rafters are soft near the chimney.'],
      [28.9, 'tomasz', { picture: 'rafters.jpg' }],
      [
        28.7,
        'olivia',
        'Replace them. I will call Ruth Adler about the extra cost.',
        { reactions: { '👍': ['tomasz'] } },
      ],
      [5, 'aisha', 'The skip is full. Can we get it swapped today?'],
      [4.6, 'marcus', 'They come at noon. Please keep the gate free.', { reactions: { '👍': ['aisha', 'ben'] } }],
    ],
  ],
  [
    { id: 'demo-olivia-marcus', users: ['marcus', 'olivia'].map(idOf) },
    [
      [75, 'marcus', { picture: 'shed.jpg' }],
      [74.9, 'marcus', 'The Old Mill shed is done.'],
      [8, 'olivia', 'Can the carpenters start on the porch next week?'],
      [7.8, 'marcus', 'Yes, if the skylights for the gym come on Tuesday. I will know this afternoon.'],
      [1, 'marcus', 'Confirmed for Tuesday. Grace and Omar go to Juniper Lane first.', { isUnread: true }],
    ],
  ],
  [
    { id: 'demo-ben-marcus', users: ['marcus', 'ben'].map(idOf) },
    [
      [49, 'ben', 'I forgot to clock out yesterday. I left at half past three.'],
      [48.5, 'marcus', 'No problem, I have corrected it.', { reactions: { '🙏': ['ben'] } }],
    ],
  ],
  [
    {
      id: 'demo-wharf-2',
      type: TASK_CHAT,
      users: ['marcus', 'olivia', 'tomasz'].map(idOf),
      metadata: { instructionType: 'job', jobId: 'demo-wharf', scheduleId: null, instructionId: 'demo-wharf-2' },
    },
    [
      [31, 'tomasz', 'Same colour as the first batch, please: slate grey.'],
      [30, 'marcus', 'Ordered. They arrive on Thursday morning.'],
    ],
  ],
  [
    {
      id: 'demo-roofers-1',
      type: TASK_CHAT,
      users: ['marcus', 'olivia', 'tomasz', 'aisha', 'ben', 'luca', 'priya'].map(idOf),
      metadata: {
        instructionType: 'schedule',
        jobId: null,
        scheduleId: 'demo-roofers-week',
        instructionId: 'demo-roofers-1',
      },
    },
    [[53, 'tomasz', 'One board on the second level was loose. It is fixed now.']],
  ],
];

/** The chats of the last days with their messages and announcements, by the paths of their documents. */
export async function makeChats(pin: string, now: number): Promise<Record<string, Chat | ChatMessage>> {
  const documents: Record<string, Chat | ChatMessage> = {};
  for (const [chat, lines] of conversations) {
    const isTeam = chat.id === TEAM_CHAT_ID;
    const path = isTeam ? `Bulletin/${pin}` : `Chats/${pin}/Chat/${chat.id}`;
    const messages = await Promise.all(lines.map((line, index) => makeMessage(chat, line, index, now)));
    for (const message of messages) {
      const { id, messageType, messageData = null, createdAt, senderId } = message;
      const counts = { messageCount: messages.length, createdAt: messages[0]?.createdAt, updatedAt: createdAt };
      documents[path] = {
        ...chat,
        ...(!isTeam && counts),
        lastMessage: { messageType, messageData, createdAt, senderId },
      };
      documents[`${path}/Messages/${id}`] = message;
      if (message.isAnnouncement) documents[`Announcements/${pin}/Chat/${chat.id}/Messages/${id}`] = message;
    }
  }
  return documents;
}

async function makeMessage(chat: Chat, line: Line, index: number, now: number): Promise<ChatMessage> {
  const [hoursAgo, sender, content, extras = {}] = line;
  const [senderId, createdAt] = [idOf(sender), Math.round(now - hoursAgo * HOUR)];
  const isTeam = chat.id === TEAM_CHAT_ID;
  const reactions = Object.entries(extras.reactions ?? {}).map(
    ([emoji, names]) => [emoji, { createdAt, userIds: names.map(idOf) }] as const,
  );
  return {
    id: `${chat.id}-${index + 1}`,
    chatId: chat.id,
    senderId,
    createdAt,
    ...(typeof content === 'string'
      ? { messageType: 'text', messageData: content }
      : { messageType: 'image', messageMedia: [await uploadPicture('ChatMedia', content.picture)] }),
    ...(!isTeam && { users: chat.users }),
    readBy: extras.isUnread ? [] : (isTeam ? everybody : chat.users).filter((id) => id !== senderId),
    ...(reactions.length > 0 && { reactions: Object.fromEntries(reactions) }),
    ...(extras.isAnnounced && { isAnnouncement: true, announcementCreated: createdAt, createdBy: senderId }),
  };
}
