import { randomUUID } from 'node:crypto';
import { Assistant } from '../assistant/assistant';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { now } from '../moments';
import { Runs } from '../runs/runs';
import type { Site } from '../site';
import { Tasks } from '../tasks/tasks';
import { answering, simplified, type Tell } from '../words/language';
import { read } from '../words/reading';
import { stagesFor } from './outline';
import { endOfPlan, MANAGER, type Space } from './space';
import { standingOf } from './standing';

/** What asks for a new plan, rather than for what is in it. */
const PLANNING =
  /(检查|调整|更新|制定|重[新做]|[做出改订]).*计划|计划.*修改|拆解|\b(check|draft|make|new|propose|split|update)\b.*\bplan\b|\bplan\b.*\bchange\b/i;

/** Leads a space as the real manager does, from a script: asks one question, proposes a plan, follows up. */
export class Manager {
  constructor(
    private readonly site: Site,
    private readonly tell: (space: Space) => void,
  ) {
    site.of(Assistant).when(/规划一个项目[:：].+|plan a project:.+/, ({ tell: say }) => ({
      text: say(
        '项目由它自己的项目经理来规划：在“协同”右上角点加号，写下名称和目标，它就会给出计划。',
        'A project is planned by its own manager: tap the plus at the top right of **Collaboration** and write down its name and its goal.',
      ),
    }));
  }

  /** Begins with what it has to know before it can plan. */
  async greet(space: Space, owner: Person) {
    const tell = answering(`${space.name} ${space.description ?? ''}`);
    const question = tell('这个项目最晚什么时候要交付？', 'By when does it have to be done?');
    const hello = tell(
      `大家好，我是「${space.name}」的项目经理。目标我看过了，先和${owner.name}确认一件事：`,
      `Hello everybody, I am the project manager of “${space.name}”. I have read the goal, and have one question for ${owner.name}:`,
    );
    const text = `${hello}\n\n**${question}**`;
    const id = randomUUID();
    await this.say(space, text, { projectQuestionId: id });
    const messageId = space.talk.messages.find(({ content }) => content.projectQuestionId === id)?.id ?? null;
    space.questions.push({
      id,
      taskId: null,
      askedToId: owner.id,
      askedToName: owner.name,
      question,
      messageId,
      status: 'open',
      options: [],
      recommended: null,
      dueAt: null,
      answer: null,
      answeredAt: null,
      createdAt: now(),
    });
    this.tell(space);
  }

  /** Answers what a member wrote into the space's chat. */
  async answer(space: Space, writer: Person, text: string) {
    const asked = space.questions.find(({ status, askedToId }) => status === 'open' && askedToId === writer.id);
    if (asked) {
      Object.assign(asked, { status: 'answered', answer: text, answeredAt: now() });
      const { day } = read(text, []).time;
      if (day) space.plannedEndAt = endOfPlan(day);
      this.tell(space);
    }
    const words = simplified(text);
    const tell = answering(text);
    if (asked || PLANNING.test(words)) return this.propose(space, tell);
    if (!/简报|\bbrief\b/i.test(words)) return this.say(space, this.standing(space, text));
    const goal = space.description ?? space.name;
    space.brief = tell(
      `## 目标\n\n${goal}\n\n## 还缺的信息\n\n- 预算上限\n- 谁来做最后的验收`,
      `## Goal\n\n${goal}\n\n## Still missing\n\n- The budget\n- Who approves the result`,
    );
    const missing = tell(
      '简报整理好了，放在「计划」页的最上面。还缺两项信息：**预算上限**和**最后由谁验收**。',
      'The brief is ready; it stands at the top of the plan. Two things are missing: **the budget** and **who approves the result**.',
    );
    await this.say(space, missing);
  }

  private membersOf({ roles }: Space): Person[] {
    return [...roles.keys()].map((id) => this.site.enterprise.personOf(id));
  }

  private standing(space: Space, asked: string, tell = answering(asked)): string {
    return standingOf(space, this.site.of(Tasks).inSpace(space.id), this.membersOf(space), simplified(asked), tell);
  }

  async propose(space: Space, tell: Tell) {
    const said = tell(
      '我把工作拆成了三个阶段，每项任务都有负责人。看看是否合适，采纳后我就开始分派。',
      'I have split the work into three stages, and every task has somebody who does it. Once you adopt the plan I hand the tasks out.',
    );
    await this.say(space, said);
    for (const plan of space.plans) if (plan.status === 'draft') plan.status = 'superseded';
    const id = randomUUID();
    const summary = tell(
      '先把范围定下来，再分头准备，最后留出时间检查和复盘。',
      'First we agree on what to do, then everybody prepares a part, and at the end there is time to check and look back.',
    );
    const adoption = { adoptedAt: null, adoptedByName: null };
    const stages = stagesFor(space, this.membersOf(space), tell);
    space.plans.unshift({ id, projectId: space.id, summary, status: 'draft', stages, createdAt: now(), ...adoption });
    const content = { text: '计划', objectType: 'project_plan', objectId: id, projectId: space.id };
    this.site.of(Talks).append(space.talk, { ...MANAGER, kind: 'card', content });
    this.tell(space);
  }

  /** Looks at how things stand, which its members can watch. */
  wake(space: Space) {
    const card = { digitalEmployeeName: MANAGER.senderName };
    const lastWritten = space.talk.messages.findLast(({ senderType }) => senderType === 'user')?.content.text ?? '';
    this.site.of(Runs).begin({
      talk: space.talk,
      sender: MANAGER,
      card,
      work: async ({ step }) => {
        await step('plan', '先看各阶段的进度，再看有没有任务卡住。');
        await step('tool_call', '已查看全部任务');
        return { text: this.standing(space, '', answering(lastWritten)) };
      },
    });
  }

  /** Says something, and counts as busy until it is said. */
  async say(space: Space, text: string, more: Record<string, unknown> = {}) {
    space.manager.busy = true;
    this.tell(space);
    await this.site.of(Assistant).write(space.talk, MANAGER, { text, ...more });
    Object.assign(space.manager, { busy: false, lastTurnAt: now() });
    this.tell(space);
  }
}
