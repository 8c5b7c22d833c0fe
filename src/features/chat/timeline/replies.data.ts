import { errorMessage, pathId } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { conversationPath } from '@/features/conversations/conversations.data';
import type { ChatApi } from '@/features/conversations/message-pages.data';
import { isLiveStreaming } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import type { News } from './news.data';
import type { TimelineStore } from './timeline-store.data';
import type { Timers } from './timers';
import type { Tell } from './window-moves.data';

const STOP_CHECK_MS = 8000;

type Surroundings = {
  conversationId: string;
  api: ChatApi;
  tell: Tell;
  store: TimelineStore;
  news: News;
  timers: Timers;
};

/** What a person does to the replies of an assistant: stop one, ask for another. */
export class Replies {
  constructor(private readonly around: Surroundings) {}

  /** Only made when it is asked for: a link may lead to an id that can't be one. */
  private get path(): string {
    return `${conversationPath(this.around.conversationId)}/messages`;
  }

  async stop(messageId: string): Promise<void> {
    const { api, tell, news, timers } = this.around;
    try {
      const answer = await api.post(`${this.path}/${pathId(messageId)}/stop`);
      if ((answer as { stopped?: boolean } | null)?.stopped !== true) void news.catchUp();
    } catch (error) {
      // Perhaps it has stopped, and only the answer to this was lost.
      const hasStopped = isUnanswered(error) && (await news.catchUpAnew()) && !this.isWriting(messageId);
      if (!hasStopped) tell(errorMessage(error), 'error');
      return;
    }
    timers.run(STOP_CHECK_MS, () => this.checkStopped(messageId));
  }

  async regenerate(messageId: string): Promise<void> {
    const { api, tell, news } = this.around;
    const { isAnswering } = this;
    try {
      await api.post(`${this.path}/${pathId(messageId)}/regenerate`);
    } catch (error) {
      // Perhaps the assistant writes already, and only the answer to this was lost.
      const hasBegun = isUnanswered(error) && (await news.catchUpAnew()) && !isAnswering && this.isAnswering;
      if (!hasBegun) return tell(errorMessage(error, t('重试失败')), 'error');
    }
    news.catchUpWithAnswer();
  }

  private get isAnswering(): boolean {
    return this.around.store.now.messages.some(isLiveStreaming);
  }

  private isWriting(messageId: string): boolean {
    return this.around.store.now.messages.some((message) => message.id === messageId && isLiveStreaming(message));
  }

  private async checkStopped(messageId: string): Promise<void> {
    const { news, tell } = this.around;
    const goesOn = () => this.isWriting(messageId);
    if (goesOn() && (await news.catchUpAnew()) && goesOn()) tell(t('停止请求没有生效，请稍后再试'));
  }
}
