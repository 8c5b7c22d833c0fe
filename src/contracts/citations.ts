import { z } from 'zod';
import { uuid } from './primitives';

/** What a piece of a parsed document is. */
export const KnowledgeNodeKind = z.enum([
  'document',
  'part',
  'section',
  'paragraph',
  'list',
  'table',
  'table_rows',
  'figure',
  'chart',
  'equation',
  'definition',
  'page',
  'sheet',
  'slide',
]);
export type KnowledgeNodeKind = z.infer<typeof KnowledgeNodeKind>;

/** A region of a page, in the units of that page's size. */
export const Bbox = z.tuple([z.number(), z.number(), z.number(), z.number()]);
export type Bbox = z.infer<typeof Bbox>;

/** What was read from a table; `exact` says that nothing in it was guessed. */
export const TableEvidence = z.object({
  html: z.string(),
  cells: z.array(z.array(z.string())),
  caption: z.string().nullable(),
  footnotes: z.array(z.string()),
  exact: z.boolean(),
});
export type TableEvidence = z.infer<typeof TableEvidence>;

export const PrintedValue = z.object({
  label: z.string(),
  value: z.string(),
  unit: z.string().nullish(),
  series: z.string().nullish(),
});
export type PrintedValue = z.infer<typeof PrintedValue>;

/** What was read from a figure: the values printed in it, and a reading in words. */
export const FigureEvidence = z.object({
  imageKey: z.string().nullable(),
  caption: z.string().nullable(),
  kind: z.string().nullable(),
  printedValues: z.array(PrintedValue),
  reading: z.string().nullable(),
  readingSource: z.enum(['chart-xml', 'vision', 'none']),
  dataTable: z.string().nullable(),
  exact: z.boolean(),
});
export type FigureEvidence = z.infer<typeof FigureEvidence>;

export const KnowledgeNodeEvidence = z.discriminatedUnion('type', [
  z.object({ type: z.literal('table'), table: TableEvidence }),
  z.object({ type: z.literal('figure'), figure: FigureEvidence }),
]);
export type KnowledgeNodeEvidence = z.infer<typeof KnowledgeNodeEvidence>;

/** The way from the document down to a node, outermost first. */
export const KnowledgeBreadcrumb = z.array(z.object({ key: z.string(), label: z.string() }));
export type KnowledgeBreadcrumb = z.infer<typeof KnowledgeBreadcrumb>;

/** A piece of a document, with the passage (`unit…`) and the page around it. */
export const KnowledgeNodeDto = z.object({
  itemId: uuid(),
  versionId: uuid(),
  documentTitle: z.string(),
  key: z.string(),
  kind: KnowledgeNodeKind,
  heading: z.string().nullable(),
  citation: z.string(),
  breadcrumb: KnowledgeBreadcrumb,
  unitKey: z.string(),
  unitHeading: z.string().nullable(),
  unitText: z.string(),
  text: z.string(),
  page: z.int().nullable(),
  bbox: Bbox.nullable(),
  pageSize: z.object({ width: z.number(), height: z.number() }).nullable(),
  pageImageUrl: z.string().nullable(),
  pageCount: z.int().nullable(),
  evidence: KnowledgeNodeEvidence.nullable(),
  figureImageUrl: z.string().nullable(),
  fileUrl: z.string().nullable(),
});
export type KnowledgeNodeDto = z.infer<typeof KnowledgeNodeDto>;

export const KnowledgeSearchHit = z.object({
  itemId: uuid(),
  versionId: uuid(),
  key: z.string(),
  kind: KnowledgeNodeKind,
  documentTitle: z.string(),
  citation: z.string(),
  heading: z.string().nullable(),
  text: z.string(),
  page: z.int().nullable(),
  score: z.number(),
  channels: z.array(z.string()),
});
export type KnowledgeSearchHit = z.infer<typeof KnowledgeSearchHit>;

export const CitationKind = z.enum(['text', 'cell', 'figure']);
export type CitationKind = z.infer<typeof CitationKind>;

/** How well the quote matches the text it was taken from. */
export const CitationStatus = z.enum(['verified', 'approximate', 'unverified']);
export type CitationStatus = z.infer<typeof CitationStatus>;

export const CITATION_STATUS_LABELS: Record<CitationStatus, string> = {
  verified: '原文一致',
  approximate: '近似引文',
  unverified: '未能核实',
};

/** One citation of an answer, whose text refers to it as [`n`]. */
export const Citation = z.object({
  n: z.int(),
  itemId: uuid(),
  versionId: uuid(),
  key: z.string(),
  citedKey: z.string().optional(),
  kind: CitationKind,
  quote: z.string(),
  status: CitationStatus,
  citation: z.string(),
  documentTitle: z.string(),
  heading: z.string().nullable(),
  page: z.int().nullable(),
  bbox: Bbox.nullable(),
});
export type Citation = z.infer<typeof Citation>;

/** A document that an answer drew on, with the numbers of its citations. */
export const SourceLine = z.object({ itemId: uuid(), title: z.string(), numbers: z.array(z.int()) });
export type SourceLine = z.infer<typeof SourceLine>;

export const ConsultedUnit = z.object({
  itemId: uuid(),
  versionId: uuid(),
  key: z.string(),
  citation: z.string(),
  heading: z.string().nullable(),
});
export type ConsultedUnit = z.infer<typeof ConsultedUnit>;

export const KnowledgeAnswerStage = z.enum(['navigating', 'searching', 'reading', 'answering', 'verifying']);
export type KnowledgeAnswerStage = z.infer<typeof KnowledgeAnswerStage>;

export const KNOWLEDGE_ANSWER_STAGE_LABELS: Record<KnowledgeAnswerStage, string> = {
  navigating: '正在查阅资料目录',
  searching: '正在检索',
  reading: '正在阅读相关段落',
  answering: '正在回答',
  verifying: '正在核对引用',
};
