import { randomUUID } from 'node:crypto';
import type { PlanStageResolved, PlanTaskResolved } from '@/contracts/spaces';
import { Assistant } from '../assistant/assistant';
import { answering, simplified, type Tell } from '../assistant/language';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { now } from '../moments';
import { Runs } from '../runs/runs';
import type { Site } from '../site';
import { Tasks } from '../tasks/tasks';
import { MANAGER, type Space, WORKERS } from './space';
import { standingOf } from './standing';

/** What asks for a new plan, rather than for what is in it. */
const PLANNING =
  /(检查|调整|更新|制定|重[新做]|[做出改订]).*计划|计划.*修改|拆解|\b(check|draft|make|new|propose|split|update)\b.*\bplan\b|\bplan\b.*\bchange\b/i;

type Outline = Partial<PlanTaskResolved> & { title: string };

/** Leads a space as the real manager does, from a script: asks one question, proposes a plan, follows up. */
export class Manager {
  constructor(
    private readonly site: Site,
    private readonly tell: (space: Space) => void,
  ) {}

  /** Begins with what it has to know before it can plan. */
  async greet(space: Space, owner: Person) {
    const question = '这个项目最晚什么时候要交付？';
    const text = `大家好，我是「${space.name}」的项目经理。目标我看过了，先和${owner.name}确认一件事：\n\n**${question}**`;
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
      this.tell(space);
    }
    const words = simplified(text);
    const tell = answering(text);
    if (asked || PLANNING.test(words)) return this.propose(space, tell);
    if (!/简报|\bbrief\b/i.test(words)) return this.say(space, this.standing(space, text));
    space.brief = `## 目标\n\n${space.description ?? space.name}\n\n## 还缺的信息\n\n- 预算上限\n- 谁来做最后的验收`;
    const missing = tell(
      '简报整理好了，放在「计划」页的最上面。还缺两项信息：**预算上限**和**最后由谁验收**。',
      'The brief is ready; it stands at the top of the plan. Two things are missing: **the budget** and **who approves the result**.',
    );
    await this.say(space, missing);
  }

  private standing(space: Space, asked: string, tell = answering(asked)): string {
    const members = [...space.roles.keys()].map((id) => this.site.enterprise.personOf(id));
    return standingOf(space, this.site.of(Tasks).inSpace(space.id), members, simplified(asked), tell);
  }

  async propose(space: Space, tell: Tell) {
    const said = tell(
      '我把工作拆成了三个阶段，每项任务都有负责人。看看是否合适，采纳后我就开始分派。',
      'I have split the work into three stages, and every task has somebody who does it. Once you adopt the plan I hand the tasks out.',
    );
    await this.say(space, said);
    for (const plan of space.plans) if (plan.status === 'draft') plan.status = 'superseded';
    const id = randomUUID();
    const summary = '先把范围定下来，再分头准备，最后留出时间检查和复盘。';
    const adoption = { adoptedAt: null, adoptedByName: null };
    const stages = this.stagesFor(space);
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

  private stagesFor(space: Space): PlanStageResolved[] {
    const members = [...space.roles.keys()].map((id) => this.site.enterprise.personOf(id));
    const owner = members.find(({ id }) => id === space.ownerId)!;
    const [first = owner, second = first] = members.filter(({ id }) => id !== owner.id);
    const task = (person: Person, { title, ...more }: Outline): PlanTaskResolved => ({
      title,
      spec: '',
      acceptance: '',
      ownerName: person.name,
      ownerEmployeeId: person.id,
      executorName: null,
      humanReview: false,
      priority: 'medium',
      dueInDays: 3,
      repeat: null,
      ...more,
      executorDigitalEmployeeId: WORKERS.find(({ name }) => name === more.executorName)?.id ?? null,
    });
    return [
      {
        name: '明确范围',
        goal: '所有人对要做什么、不做什么有同样的理解。',
        gate: 'owner_confirm',
        tasks: [
          task(owner, { title: '确认目标与范围', priority: 'high', acceptance: '写成一页，成员都看过。' }),
          task(owner, {
            title: '收集已有的资料',
            executorName: '数据分析专家',
            spec: '从企业知识里找出与项目有关的文件，按主题分组。',
          }),
        ],
      },
      {
        name: '分头准备',
        goal: '方案、素材和时间表都准备好。',
        gate: 'none',
        tasks: [
          task(first, { title: '起草方案初稿', executorName: '文档写作专家', humanReview: true, dueInDays: 7 }),
          task(second, { title: '安排时间表和分工', dueInDays: 5 }),
          task(owner, { title: '汇总本周进展', repeat: 'weekly', dueInDays: 7 }),
        ],
      },
      {
        name: '交付与复盘',
        goal: '',
        gate: 'owner_confirm',
        tasks: [
          task(owner, { title: '交付前检查', priority: 'high', dueInDays: 14 }),
          task(first, { title: '写复盘纪要', priority: 'low', dueInDays: 20 }),
        ],
      },
    ];
  }
}
