import { randomUUID } from 'node:crypto';
import type { PendingItemDto } from '@/contracts/cards';
import type { MeetingDto, MeetingParticipant } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { now } from '../moments';
import { Pending } from '../pending/pending';
import { MEETINGS } from '../schedule/samples';
import { Schedules } from '../schedule/schedules';
import type { Site } from '../site';

/** A meeting as everybody sees it. */
export type Meeting = Omit<MeetingDto, 'isHost' | 'myInvitation' | 'overdue'>;
type Plan = Pick<Meeting, 'title' | 'startAt' | 'endAt'> & Partial<Meeting>;

export class Meetings {
  private readonly meetings: Meeting[] = [];

  constructor(private readonly site: Site) {
    const { enterprise } = site;
    for (const [title, attendees, span, location] of MEETINGS) {
      const [host, ...guests] = attendees.split(' ').map((key) => enterprise.named(key));
      const participants = guests.map((guest) => ({ ...invitationOf(guest), status: 'accepted' }));
      this.keep(host!, { id: sampleId('meeting', title), title, ...span, location, participants });
    }
    site.of(Pending).from((me) => this.meetings.flatMap((one) => waitingIn(one, me) ?? []));
  }

  of({ id }: Person): Meeting[] {
    return this.meetings.filter((one) => one.hostId === id || isInvited(one, id));
  }

  /** Invites people to a new meeting, which is in the host's calendar at once. */
  create(host: Person, guests: Person[], plan: Plan): Meeting {
    const created = this.keep(host, { ...plan, participants: guests.map(invitationOf) });
    this.enter(created, host.id);
    return created;
  }

  /** Changes a meeting and lets everybody know who takes part, or no longer does. */
  change(changed: Meeting, change: Partial<Meeting>) {
    const guests = [...changed.participants, ...(change.participants ?? [])];
    Object.assign(changed, change, { revision: changed.revision + 1 });
    const people = [changed.hostId, ...guests.map(({ employeeId }) => employeeId)];
    this.site.send({ type: 'work.object.updated', objectType: 'meeting', objectId: changed.id }, people);
  }

  answer(answered: Meeting, { id }: Person, status: 'accepted' | 'feedback_pending_host', feedback: string | null) {
    const participants = answered.participants.map((guest) =>
      guest.employeeId === id ? { ...guest, status, feedback, revision: guest.revision + 1 } : guest,
    );
    this.change(answered, { participants });
    if (status === 'accepted') this.enter(answered, id);
  }

  private keep(host: Person, plan: Plan): Meeting {
    const kept = meeting({
      id: randomUUID(),
      revision: 1,
      createdAt: now(),
      hostId: host.id,
      hostName: host.name,
      ...plan,
    });
    this.meetings.push(kept);
    return kept;
  }

  private enter({ id: sourceMeetingId, title, startAt, endAt, location, participants }: Meeting, employeeId: string) {
    const plan = { title, startAt, endAt, location, meetingPeopleCount: participants.length + 1 };
    this.site.of(Schedules).add(employeeId, { ...plan, source: 'meeting', sourceMeetingId });
  }
}

const isInvited = ({ participants }: Meeting, id: string) => participants.some(({ employeeId }) => employeeId === id);

export const invitationOf = ({ id, name }: Person): MeetingParticipant => ({
  invitationId: randomUUID(),
  employeeId: id,
  name,
  status: 'pending',
  revision: 1,
  feedback: null,
});

function waitingIn({ id, title, status, hostId, hostName, participants, createdAt }: Meeting, me: Person) {
  if (status !== 'scheduled') return null;
  const item = { id: `meeting:${id}`, objectId: id, conversationId: null, messageId: null, createdAt };
  const isAsked = participants.some((guest) => guest.employeeId === me.id && guest.status === 'pending');
  const said = hostId === me.id && participants.find((guest) => guest.status === 'feedback_pending_host');
  const waiting: PendingItemDto | false | undefined = isAsked
    ? {
        ...item,
        objectType: 'meeting_invitation',
        templateKey: 'meeting_invitation_pending',
        params: { title, hostName },
      }
    : said && {
        ...item,
        objectType: 'meeting',
        templateKey: 'meeting_feedback_pending',
        params: { title, inviteeName: said.name },
      };
  return waiting || null;
}
