import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PDF_LIBRARY, PlatformWebView } from '@/platform/web-view';
import type { WebViewProps } from '@/platform/web-view-types';
import { color, Loading } from '@/ui';
import { sandboxHtml } from './html-page';
import { pdfHtml } from './pdf-page';

type PagePreviewProps = Pick<WebViewProps, 'label' | 'page' | 'onMessage' | 'onFail' | 'onLoad'> & { ready: boolean };

function PagePreview({ ready, ...view }: PagePreviewProps) {
  return (
    <View style={styles.fill}>
      <PlatformWebView {...view} />
      {!ready && (
        <View style={styles.cover}>
          <Loading />
        </View>
      )}
    </View>
  );
}

const typeOf = (message: string): unknown => {
  try {
    return JSON.parse(message)?.type;
  } catch {
    return null;
  }
};

/** A PDF, whose link must still hold when it is drawn. */
export function PdfPreview({ url, name, onFail }: { url: string; name: string; onFail: () => void }) {
  const [ready, setReady] = useState(false);
  const onMessage = (message: string) => {
    const type = typeOf(message);
    if (type === 'ready') setReady(true);
    if (type === 'error') onFail();
  };
  const page = { html: pdfHtml(url, PDF_LIBRARY), usesPdfLibrary: true };
  return <PagePreview label={name} page={page} ready={ready} onMessage={onMessage} onFail={onFail} />;
}

/** Somebody's page. It can run its scripts, and reaches nothing. */
export function HtmlPreview({ url, name }: { url: string; name: string }) {
  const [ready, setReady] = useState(false);
  return (
    <PagePreview label={name} page={{ html: sandboxHtml(url, name) }} ready={ready} onLoad={() => setReady(true)} />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, backgroundColor: color.bg },
});
