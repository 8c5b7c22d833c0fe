import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { CITATION_STATUS_LABELS, type Citation, type CitationStatus } from '@/contracts/citations';
import { errorMessage } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { SitePicture } from '@/core/pictures/site-picture';
import { t } from '@/i18n/locale';
import { color, Loading, PanelSheet, Pill, type PillTone, radius, space, Text, toast } from '@/ui';
import { type Passage, useKnowledgeNode } from './citations.data';

const TONES: Record<CitationStatus, PillTone> = {
  verified: 'completed',
  approximate: 'acceptance',
  unverified: 'neutral',
};

const failureText = (error: Error): string =>
  isMissing(error) ? t('当前无权打开该来源。') : errorMessage(error, t('无法打开来源'));

/** Shows the cited passage of a document. */
export function CitationSheet({ citation, onClose }: { citation: Citation | null; onClose: () => void }) {
  // The sheet keeps its contents while it slides away.
  const [last, setLast] = useState(citation);
  if (citation && citation !== last) setLast(citation);
  const shown = citation ?? last;
  const { data: node, error } = useKnowledgeNode(shown, citation !== null);

  const fail = useEffectEvent((reason: Error) => {
    if (!citation) return;
    toast(failureText(reason), 'error');
    onClose();
  });
  useEffect(() => {
    if (error) fail(error);
  }, [error]);

  return (
    <PanelSheet
      visible={citation !== null}
      onClose={onClose}
      title={node?.documentTitle ?? t('引用来源')}
      maxHeight="85%"
    >
      {node && shown ? (
        <Source node={node} citation={shown} />
      ) : (
        <View style={styles.loading}>
          <Loading />
        </View>
      )}
    </PanelSheet>
  );
}

function Source({ node, citation }: { node: Passage; citation: Citation }) {
  const { height } = useWindowDimensions();
  const scroller = useRef<ScrollView>(null);
  const { kind, quote, status } = citation;
  const isText = kind === 'text';

  const showQuote = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    const start = isText && quote ? node.unitText.indexOf(quote) : -1;
    // Its share of the text tells near enough how far down it stands.
    const top = layout.y + (layout.height * start) / node.unitText.length;
    if (start >= 0 && top > height / 2) scroller.current?.scrollTo({ y: top - height / 4, animated: false });
  };

  return (
    <ScrollView ref={scroller} contentContainerStyle={styles.source}>
      {node.breadcrumb.length > 0 && (
        <Text variant="label" tone="tertiary">
          {node.breadcrumb.map(({ label }) => label).join(' › ')}
        </Text>
      )}
      <View style={styles.place}>
        <Pill label={t(CITATION_STATUS_LABELS[status])} tone={TONES[status]} />
        <Text variant="label" tone="secondary" style={styles.citation}>
          {node.citation}
        </Text>
      </View>
      {node.pageImageUrl && (
        <Picture url={node.pageImageUrl} ratio={node.pageSize ? node.pageSize.width / node.pageSize.height : 0.75} />
      )}
      {node.figureImageUrl && <Figure url={node.figureImageUrl} />}
      <View onLayout={showQuote}>
        <Highlighted text={node.unitText} quote={isText ? quote : null} heading={node.unitHeading} />
      </View>
      {!isText && quote !== '' && <QuoteLine quote={quote} />}
    </ScrollView>
  );
}

type PictureProps = { url: string; ratio: number; onRatio?: (ratio: number) => void };

function Picture({ url, ratio, onRatio }: PictureProps) {
  return (
    <View style={[styles.picture, { aspectRatio: ratio }]}>
      <SitePicture
        source={{ uri: url }}
        contentFit="contain"
        onLoad={({ source }) => onRatio?.(source.width / source.height)}
        awaited={<Loading />}
      />
    </View>
  );
}

/** Nobody says how high a figure is before it is there. */
function Figure({ url }: { url: string }) {
  const [ratio, setRatio] = useState(1.5);
  return <Picture url={url} ratio={ratio} onRatio={setRatio} />;
}

const QuoteLine = ({ quote }: { quote: string }) => (
  <Text variant="label" tone="tertiary">
    {t('引文：{quote}', { quote })}
  </Text>
);

/** A passage with the quoted words marked, or the quote below when the passage doesn't hold it as it stands. */
function Highlighted({ text, quote, heading }: { text: string; quote: string | null; heading: string | null }) {
  const start = quote ? text.indexOf(quote) : -1;
  const end = start + (quote?.length ?? 0);
  return (
    <View style={styles.passage}>
      {heading && !text.trimStart().startsWith(heading) && <Text variant="bodyStrong">{heading}</Text>}
      {start < 0 ? (
        <Text variant="value">{text}</Text>
      ) : (
        <Text variant="value">
          {text.slice(0, start)}
          <Text variant="value" tone="brand" style={styles.quote}>
            {text.slice(start, end)}
          </Text>
          {text.slice(end)}
        </Text>
      )}
      {quote && start < 0 ? <QuoteLine quote={quote} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  loading: { height: 160 },
  source: { gap: space.l, padding: space.gutter, paddingTop: space.xs },
  place: { flexDirection: 'row', gap: space.m },
  citation: { flex: 1, paddingVertical: space.xxs },
  picture: {
    width: '100%',
    overflow: 'hidden',
    borderRadius: radius.control,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.border,
  },
  passage: { gap: space.m, padding: space.l, borderRadius: radius.control, backgroundColor: color.bgMuted },
  quote: { backgroundColor: color.brandSoft },
});
