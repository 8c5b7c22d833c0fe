import type { AttachmentRef } from '@/contracts/conversations';
import { sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { minutesAgo } from '../moments';
import { drawEmblem } from '../people/portraits';
import type { FileSource, Library } from './library';

const DAY = 24 * 60;

const FILES: [name: string, source: FileSource, daysAgo: number, size: number][] = [
  ['季度产品评审 v3.pptx', 'uploaded', 0, 8_412_300],
  ['客户访谈纪要.docx', 'received', 1, 184_220],
  ['发布会演示流程.pdf', 'received', 2, 2_310_554],
  ['新版图标.svg', 'uploaded', 3, 0],
  ['三季度预算.xlsx', 'email_attachment', 5, 96_400],
  ['竞品对比分析.md', 'conversation_generated', 6, 12_870],
  ['周报汇总.docx', 'conversation_generated', 8, 45_010],
  ['办公室平面图.pages', 'uploaded', 12, 1_204_880],
  ['供应商合同（盖章版）.pdf', 'email_attachment', 20, 5_630_112],
  ['产品宣传片 4K 母带.mov', 'uploaded', 31, 734_003_200],
  ['会议录音', 'received', 45, 18_300_000],
];

/** Files that went along with messages. They belong to no one's library. */
export const SHARED_FILES: AttachmentRef[] = [
  { fileRecordId: sampleId('file', '首页改版第三稿.svg'), name: '首页改版第三稿.svg', size: 48_210 },
  { fileRecordId: sampleId('file', '改版排期与分工.xlsx'), name: '改版排期与分工.xlsx', size: 1_284_400 },
];

const contentsOf = (name: string): Buffer =>
  Buffer.from(name.endsWith('.svg') ? drawEmblem('#EFE9FF', '#6828F3') : `示例文件：${name}`);

/** What everybody has gathered in the file library. The contents only say what the file would be. */
export function sampleFiles(library: Library, { people }: Enterprise) {
  for (const { fileRecordId: id, name, size } of SHARED_FILES)
    library.add({ id, ownerId: '', name, size, data: contentsOf(name) });
  for (const { id: ownerId } of people) {
    for (const [name, source, daysAgo, size] of FILES) {
      const data = contentsOf(name);
      const createdAt = minutesAgo(daysAgo * DAY);
      library.add({ ownerId, name, source, data, size: size || data.length, createdAt });
    }
  }
}
