import type { SendMessageInput } from '@/contracts/conversations';
import { ChatMessageDto } from '@/contracts/messages';
import { ApiError, errorMessage, pathId } from '@/core/http/client';
import { conversationPath } from '@/features/conversations/conversations.data';
import { isLiveStreaming } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import { withArrival } from './message-timeline';
import type { Outbox } from './outbox';
import type { ChatApi } from './pages.data';
import type { TimelineStore } from './timeline-store.data';
import type { Tell } from './window-moves.data';

const STOP_CHECK_MS = 8000;

type Parts = {
  conversationId: string;
  api: ChatApi;
  tell: Tell;
  store: TimelineStore;
  outbox: Outbox;
  catchUp: () => Promise<boolean>;
  /** Asks the site once for what came since; false when there is no telling. */
  look: () => Promise<boolean>;
  /** Looks for the assistant's answer some moments later. */
  followUp: () => void;
  later: (ms: number, run: () => unknown) => void;
  changed: () => void;
};

/** What a person does to the messages: send one, stop a reply, ask for another one. */
export class MessageWrites {
  private readonly path: string;

  constructor(private readonly parts: Parts) {
    this.path = `${conversationPath(parts.conversationId)}/messages`;
  }

  async send(input: SendMessageInput, myId: string | null): Promise<void> {
    const { api, store, outbox, look, followUp, changed } = this.parts;
    const sending = outbox.add(store.now, myId, input);
    changed();
    try {
      const stored = ChatMessageDto.safeParse(await api.post(this.path, input)).data;
      if (stored) {
        outbox.claim(sending, stored.id);
        store.change((now) => withArrival(now, stored));
      }
      followUp();
    } catch (error) {
      // Without an answer nobody knows whether the site took the message; its own list tells.
      const isUnknown = error instanceof ApiError && (error.status === 0 || error.status >= 500);
      if (isUnknown && !sending.copyId && (await look())) outbox.match(store.now.messages);
      if (!sending.copyId) throw error;
      followUp();
    } finally {
      outbox.remove(sending);
      changed();
    }
  }

  async stop(messageId: string): Promise<void> {
    const { api, tell, catchUp, later } = this.parts;
    try {
      const answer = await api.post(`${this.path}/${pathId(messageId)}/stop`);
      if ((answer as { stopped?: boolean } | null)?.stopped !== true) void catchUp();
    } catch (error) {
      tell(errorMessage(error), 'error');
      return;
    }
    later(STOP_CHECK_MS, () => this.checkStopped(messageId));
  }

  async regenerate(messageId: string): Promise<void> {
    try {
      await this.parts.api.post(`${this.path}/${pathId(messageId)}/regenerate`);
      this.parts.followUp();
    } catch (error) {
      this.parts.tell(errorMessage(error, t('重试失败')), 'error');
    }
  }

  private async checkStopped(messageId: string): Promise<void> {
    const { store, look, tell } = this.parts;
    const goesOn = () => store.now.messages.some((message) => message.id === messageId && isLiveStreaming(message));
    if (goesOn() && (await look()) && goesOn()) tell(t('停止请求没有生效，请稍后再试'));
  }
}
