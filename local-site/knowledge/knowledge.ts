import type { KnowledgeNodeDto } from '@/contracts/citations';
import { forbidden, notFound, Raw } from '../http';
import type { Site } from '../site';
import { CONFIDENTIAL, KNOWLEDGE_VERSION, type Passage, passageOf, passagesOf, placeOf } from './samples';

function found(itemId: string, key: string | null): Passage {
  const passage = passageOf(itemId, key ?? '');
  if (!passage) throw notFound();
  return passage;
}

/** The documents that the assistant cites. */
export class Knowledge {
  constructor({ on }: Site) {
    on('GET /knowledge/items/:id', {}, ({ params }) => {
      if (params.id === CONFIDENTIAL) throw forbidden('你没有查看该资料的权限');
      const passages = passagesOf(params.id!);
      if (!passages.length) throw notFound();
      const content = passages.map(({ heading, text }) => `${heading}\n\n${text}`).join('\n\n');
      return { id: params.id, title: passages[0]!.documentTitle, content };
    });
    on('GET /knowledge/items/:id/node', {}, ({ params, query, origin }): KnowledgeNodeDto => {
      const passage = found(params.id!, query.get('key'));
      const { itemId, documentTitle, key, heading, text, page, trail, pagePicture, figurePicture } = passage;
      const picture = `${origin}/api/v1/knowledge/items/${itemId}/pictures/${key}`;
      return {
        itemId,
        versionId: KNOWLEDGE_VERSION,
        documentTitle,
        key,
        kind: figurePicture ? 'figure' : 'section',
        heading,
        citation: placeOf(passage),
        breadcrumb: trail.map((label, index) => ({ key: `${key}-${index}`, label })),
        unitKey: key,
        unitHeading: heading,
        unitText: text,
        text,
        page,
        bbox: null,
        pageSize: pagePicture ? { width: 600, height: 800 } : null,
        pageImageUrl: pagePicture ? picture : null,
        pageCount: 24,
        evidence: null,
        figureImageUrl: figurePicture ? picture : null,
        fileUrl: null,
      };
    });

    // Open, as the addresses of pictures are signed by themselves.
    on('GET /knowledge/items/:id/pictures/:key', { open: true }, ({ params }) => {
      const { pagePicture, figurePicture } = found(params.id!, params.key!);
      const picture = pagePicture ?? figurePicture;
      if (!picture) throw notFound();
      return new Raw('image/svg+xml', picture);
    });
  }
}
