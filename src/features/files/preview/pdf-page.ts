import { color } from '@/ui/tokens';

/**
 * The page that draws a PDF, page by page, near what is in view. It tells the app `{type: 'ready', pages}` once there
 * is something to see, or `{type: 'error', message}`. `library` is the address of the folder that holds the library.
 */
export const pdfHtml = (link: string, library: string): string => `<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,minimum-scale=1,maximum-scale=5,user-scalable=yes">
<style>
body{margin:0;padding:12px 0 32px;display:flex;flex-direction:column;align-items:center;gap:12px;background:${color.bg}}
.page{flex:none;overflow:hidden;background:${color.surface};box-shadow:0 1px 4px #0002}
canvas{display:block;width:100%;height:100%}
</style></head><body>
<script type="module">(${SCRIPT})(${JSON.stringify({ link, library }).replaceAll('<', '\\u003c')})</script>
</body></html>`;

/** Runs in the page. It is a text, since the phone's engine keeps no source of the app's functions. */
const SCRIPT = `async ({ link, library }) => {
  const tell = (message) => {
    const text = JSON.stringify(message);
    if (window.ReactNativeWebView) ReactNativeWebView.postMessage(text);
    else parent.postMessage(text, '*');
  };
  const fail = (error) => tell({ type: 'error', message: String(error?.message ?? error) });
  addEventListener('unhandledrejection', ({ reason }) => fail(reason));

  const at = (path) => new URL(path, library).href;
  const scriptOf = (part) => URL.createObjectURL(new Blob([part], { type: 'text/javascript' }));
  // Neither fetch nor import reads the app's assets.
  const copyOf = (path) => new Promise((done, refuse) => {
    const request = new XMLHttpRequest();
    request.open('GET', at(path));
    request.responseType = 'blob';
    request.onerror = () => refuse(new Error(path + ' could not be read'));
    request.onload = () => {
      // Assets are answered with status 0.
      if ([0, 200].includes(request.status) && request.response?.size) done(scriptOf(request.response));
      else request.onerror();
    };
    request.send();
  });
  // A module worker never starts from a closed frame, and the library would wait for it for ever.
  const startWorker = (source) => new Promise((done, refuse) => {
    const worker = new Worker(scriptOf('import("' + source + '").catch((e) => setTimeout(() => { throw e; }))'));
    worker.addEventListener('message', () => done(worker), { once: true });
    worker.onerror = () => refuse(new Error('The worker did not start'));
  });

  // In one request, as the link has expired by the time that a part would be asked for.
  const load = async () => {
    const answer = await fetch(link);
    if (!answer.ok) throw new Error('The file was answered ' + answer.status);
    return answer.arrayBuffer();
  };

  async function open() {
    const source = copyOf('pdf.worker.min.mjs');
    const [{ getDocument, GlobalWorkerOptions }, worker, data] = await Promise.all([
      copyOf('pdf.min.mjs').then((copy) => import(copy)),
      // Without one the library works in the page itself.
      source.then(startWorker).catch((error) => console.warn(error)),
      load(),
    ]);
    GlobalWorkerOptions.workerSrc = await source;
    if (worker) GlobalWorkerOptions.workerPort = worker;
    const loading = getDocument({
      data,
      cMapUrl: at('cmaps/'),
      cMapPacked: true,
      standardFontDataUrl: at('standard_fonts/'),
      wasmUrl: at('wasm/'),
      iccUrl: at('iccs/'),
    });
    return loading.promise;
  }

  async function show(file) {
    // The view may not have a width yet.
    const measure = () =>
      Math.max(200, (document.documentElement.clientWidth || innerWidth || screen.width) - 24);
    const ratio = Math.min(devicePixelRatio || 1, 3);
    const usualSize = (await file.getPage(1)).getViewport({ scale: 1 });
    const sizes = new Map();
    /** The pages that are drawn or on their way there, with what ends that. */
    const drawn = new Map();
    let width = measure();

    const resize = (box) => {
      const size = sizes.get(box.number) ?? usualSize;
      box.style.width = width + 'px';
      box.style.height = Math.floor(width * size.height / size.width) + 'px';
    };
    const release = (box) => {
      drawn.get(box.number)?.cancel();
      drawn.delete(box.number);
      for (const canvas of box.children) canvas.width = canvas.height = 0; // Frees the pixels at once.
      box.replaceChildren();
    };
    const draw = async (box) => {
      if (drawn.has(box.number)) return;
      const loading = { cancel() {} };
      drawn.set(box.number, loading);
      const page = await file.getPage(box.number);
      if (drawn.get(box.number) !== loading) return;
      const size = page.getViewport({ scale: 1 });
      sizes.set(box.number, size);
      resize(box);
      const viewport = page.getViewport({ scale: width * ratio / size.width });
      const canvas = document.createElement('canvas');
      canvas.width = Math.floor(viewport.width);
      canvas.height = Math.floor(viewport.height);
      box.replaceChildren(canvas);
      const task = page.render({ canvas, viewport });
      drawn.set(box.number, task);
      task.promise.then(() => page.cleanup(), () => {});
    };

    const near = new IntersectionObserver((entries) => {
      for (const { target, isIntersecting } of entries) {
        if (isIntersecting) draw(target).catch(fail);
        else release(target);
      }
    }, { rootMargin: '100% 0px' });
    const boxes = Array.from({ length: file.numPages }, (_, index) =>
      Object.assign(document.createElement('div'), { className: 'page', number: index + 1 }));
    boxes.forEach(resize);
    document.body.append(...boxes);
    for (const box of boxes) near.observe(box);

    addEventListener('resize', () => {
      if (Math.abs(measure() - width) < 1) return;
      width = measure();
      // Whoever turns the phone goes on reading at the same place.
      const read = boxes.find((box) => box.getBoundingClientRect().bottom > 0) ?? boxes.at(-1);
      const share = -read.getBoundingClientRect().top / read.offsetHeight;
      boxes.forEach(resize);
      scrollTo(0, read.offsetTop + share * read.offsetHeight);
      for (const box of boxes) {
        if (!drawn.has(box.number)) continue;
        release(box);
        draw(box).catch(fail);
      }
    });
    tell({ type: 'ready', pages: file.numPages });
  }

  await open().then(show).catch(fail);
}`;
