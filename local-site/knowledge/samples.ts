import type { Citation, KnowledgeNodeDto, SourceLine } from '@/contracts/citations';
import { sampleId } from '../company';
import { drawBars, drawPage } from './pictures';

/** A passage of a document in the knowledge base. */
export type Passage = Pick<KnowledgeNodeDto, 'itemId' | 'documentTitle' | 'key' | 'heading' | 'text' | 'page'> & {
  /** The headings above it, outermost first. */
  trail: string[];
  /** A drawn picture: of the page that it stands on, or of the figure that it is. */
  pagePicture?: string;
  figurePicture?: string;
};

export const KNOWLEDGE_VERSION = sampleId('version', 'first');

const titled = (documentTitle: string) => ({ itemId: sampleId('document', documentTitle), documentTitle });

const launch = titled('新品发布计划');
const handbook = titled('产品部工作手册');
const travel = titled('差旅与报销制度（2025 年修订）');
const figures = titled('第三季度经营分析');

const rehearsal = `演示环境由研发部维护，市场部和产品部各指定一名联系人。演示环境须在彩排前两天冻结数据，冻结后的改动须由技术负责人书面确认。

彩排至少两次：第一次核对流程和时长，第二次使用正式设备，在发布会场地完成。每次彩排后半小时内汇总问题，当天分派到人。`;

const PASSAGES: Record<string, Passage> = {
  rehearsal: {
    ...launch,
    key: 'rehearsal',
    trail: ['第二章 发布准备', '2.3 演示与彩排'],
    heading: '2.3 演示与彩排',
    text: rehearsal,
    page: 7,
    pagePicture: drawPage('2.3 演示与彩排', rehearsal),
  },
  report: {
    ...handbook,
    key: 'report',
    trail: ['第四章 例行工作', '4.1 周报'],
    heading: '4.1 周报',
    text: '每周五下班前提交周报。周报应包含注册转化率及其变化，并说明变化的原因；没有变化时写明“持平”。负责人在下周一的例会前阅读完毕。',
    page: 12,
  },
  hotels: {
    ...travel,
    key: 'hotels',
    trail: ['第三章 住宿', '第九条'],
    heading: '第九条　住宿标准',
    text: '第九条　住宿标准按出差城市分为三类。一类城市每晚不超过 600 元，二类城市每晚不超过 450 元，其他城市每晚不超过 350 元。展会期间确需超出标准的，事先由部门负责人批准，超出部分凭批准单报销。',
    page: 5,
  },
  deadline: {
    ...travel,
    key: 'deadline',
    trail: ['第五章 报销', '第十六条'],
    heading: '第十六条　报销期限',
    text: '员工应当在行程结束后十五个工作日内提交报销单，并附上行程单、发票和住宿水单。逾期提交的，由部门负责人说明原因。',
    page: 9,
  },
  conversion: {
    ...figures,
    key: 'conversion',
    trail: ['二、增长', '图 3'],
    heading: '图 3　注册转化率',
    text: '图 3 显示第三季度各月的注册转化率。官网改版在八月上线，当月转化率由 4.5% 升至 6.1%，九月达到 6.8%。',
    page: 14,
    figurePicture: drawBars([
      ['七月', 4.5],
      ['八月', 6.1],
      ['九月', 6.8],
    ]),
  },
};

export const passageOf = (itemId: string, key: string): Passage | null => {
  const passage = PASSAGES[key];
  return passage?.itemId === itemId ? passage : null;
};

export const passagesOf = (itemId: string): Passage[] =>
  Object.values(PASSAGES).filter((passage) => passage.itemId === itemId);

/** A document that only a few may read. */
export const CONFIDENTIAL = titled('薪酬与职级方案').itemId;

export const placeOf = ({ documentTitle, trail, page }: Passage): string =>
  `《${documentTitle}》${trail.at(-1)}，第 ${page} 页`;

type Quoted = [key: string, quote: string, rest?: Partial<Pick<Citation, 'kind' | 'status'>>];

/** The citations of an answer, numbered from 1, and the documents that they come from. */
export function citing(...quoted: Quoted[]): { citations: Citation[]; sources: SourceLine[] } {
  const citations = quoted.map(([key, quote, rest], index): Citation => {
    const passage = PASSAGES[key]!;
    const { itemId, documentTitle, heading, page } = passage;
    const place = { itemId, versionId: KNOWLEDGE_VERSION, key, documentTitle, heading, page, bbox: null };
    return { n: index + 1, ...place, kind: 'text', status: 'verified', quote, citation: placeOf(passage), ...rest };
  });
  const titles = new Map(citations.map(({ itemId, documentTitle }) => [itemId, documentTitle]));
  const numbersOf = (document: string) => citations.filter(({ itemId }) => itemId === document).map(({ n }) => n);
  return { citations, sources: [...titles].map(([itemId, title]) => ({ itemId, title, numbers: numbersOf(itemId) })) };
}
