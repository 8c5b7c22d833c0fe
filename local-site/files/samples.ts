import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { AttachmentRef } from '@/contracts/conversations';
import type { VideoMeta } from '@/contracts/files';
import { HONG_KONG, sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { minutesAgo } from '../moments';
import { contentsOf } from './documents';
import type { FileSource, Library } from './library';

const DAY = 24 * 60;

const FILES: [name: string, source: FileSource, daysAgo: number, size: number][] = [
  ['季度产品评审 v3.pptx', 'uploaded', 0, 8_412_300],
  ['客户访谈纪要.docx', 'received', 1, 184_220],
  ['新版图标.svg', 'uploaded', 3, 0],
  ['三季度预算.xlsx', 'email_attachment', 5, 96_400],
  ['竞品对比分析.md', 'conversation_generated', 6, 0],
  ['周报汇总.docx', 'conversation_generated', 8, 45_010],
  ['办公室平面图.pages', 'uploaded', 12, 1_204_880],
  ['供应商合同（盖章版）.pdf', 'email_attachment', 20, 5_630_112],
  ['产品宣传片 4K 母带.mov', 'uploaded', 31, 734_003_200],
  ['会议录音', 'received', 45, 18_300_000],
];

const ENGLISH_FILES: typeof FILES = [
  ['Launch plan.md', 'uploaded', 0, 0],
  ['Guest list.xlsx', 'received', 1, 38_200],
  ['Venue contract.pdf', 'email_attachment', 2, 0],
];

/** Drawn by `media/make.ts`. */
const drawn = (name: string) => readFileSync(join(__dirname, 'media', name));
const CLIP = { data: drawn('start-page.mp4'), poster: drawn('start-page.jpg') };
const CLIP_META: VideoMeta = { durationMs: 10_000, width: 640, height: 360 };

const isVideo = (name: string) => /\.(mp4|mov)$/.test(name);

/** Files that went along with messages, each found by its name. They belong to no one's library. */
const SHARED: Record<string, { size?: number; data?: Buffer }> = {
  '首页改版第三稿.svg': {},
  '改版排期与分工.xlsx': { size: 1_284_400 },
  '主视觉终稿.jpg': { data: drawn('poster.jpg') },
  '发布会场地.jpg': { data: drawn('hall.jpg') },
  '新版首页演示.mp4': {},
  '发布会演示流程.pdf': {},
  '发布会报名页.html': {},
  '竞品对比分析.md': {},
  'Launch plan.md': {},
  '礼品发票.pdf': {},
  '晚餐发票.pdf': {},
  '平板电脑报价单.pdf': {},
};

const sharedFiles = new Map(
  Object.entries(SHARED).map(([name, { size, data = isVideo(name) ? CLIP.data : contentsOf(name) }]) => [
    name,
    { id: sampleId('file', name), name, data, size: size ?? data.length },
  ]),
);

/** Lets a message of the samples carry a file. */
export function attached(name: string): AttachmentRef {
  const { id: fileRecordId, size } = sharedFiles.get(name)!;
  return { fileRecordId, name, size };
}

/** What went along with messages, and what everybody has gathered in the file library. */
export function sampleFiles(library: Library, { people }: Enterprise) {
  const videoFacts = (name: string) => (isVideo(name) ? { poster: CLIP.poster, videoMeta: CLIP_META } : {});
  for (const file of sharedFiles.values()) library.add({ ownerId: '', ...file, ...videoFacts(file.name) });
  const contents = new Map(
    [...FILES, ...ENGLISH_FILES].map(([name]) => [name, isVideo(name) ? CLIP.data : contentsOf(name)]),
  );
  for (const { id: ownerId, department } of people) {
    for (const [name, source, daysAgo, size] of department === HONG_KONG ? ENGLISH_FILES : FILES) {
      const data = contents.get(name)!;
      const createdAt = minutesAgo(daysAgo * DAY);
      library.add({ ownerId, name, source, data, size: size || data.length, createdAt, ...videoFacts(name) });
    }
  }
}
