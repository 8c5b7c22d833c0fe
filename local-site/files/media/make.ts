// Draws the sample pictures and the sample clip anew: `tsx local-site/files/media/make.ts`. Needs Chromium and ffmpeg.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { chromium, type Page } from '@playwright/test';

const at = (name: string) => join(__dirname, name);

const page = (width: number, height: number, shapes: string) =>
  `<body style="margin:0"><svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="Noto Sans CJK SC" text-anchor="middle">
  <defs>
    <linearGradient id="night" x2="0" y2="1"><stop stop-color="#2B1A63"/><stop offset="1" stop-color="#0F0B1F"/></linearGradient>
    <linearGradient id="brand" x2="1" y2="1"><stop stop-color="#6828F3"/><stop offset="1" stop-color="#048BF9"/></linearGradient>
    <linearGradient id="beam" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>
  </defs>${shapes}</svg></body>`;

const many = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('');

/** The hall of the launch, with its stage and the seats in front of it. */
const hall = page(
  1200,
  800,
  `<rect width="1200" height="800" fill="url(#night)"/>
  ${many(5, (i) => `<path d="M${160 + i * 220} 0l${(i - 2) * -60 - 90} 560h180z" fill="url(#beam)" opacity=".3"/>`)}
  <rect x="270" y="130" width="660" height="330" rx="8" fill="url(#brand)"/>
  <g fill="#fff"><text x="600" y="300" font-size="76" font-weight="700">新品发布会</text><text x="600" y="366" font-size="30" opacity=".85">示例科技</text></g>
  <path d="M120 540h960l90 70H30z" fill="#4A3A8C"/>
  ${many(4, (row) =>
    many(13, (seat) => {
      const x = seat * 104 - 50 + (row % 2) * 52;
      return `<path d="M${x} ${830 - (3 - row) * 52}v-44a26 26 0 0 1 52 0v44z" fill="#${['1D1540', '181136', '130E2B', '0C0920'][row]}"/>`;
    }),
  )}`,
);

const poster = page(
  720,
  1080,
  `<rect width="720" height="1080" fill="url(#brand)"/>
  ${many(7, (i) => `<circle cx="360" cy="420" r="${90 + i * 62}" fill="none" stroke="#fff" stroke-width="2" opacity="${0.5 - i * 0.06}"/>`)}
  <g fill="none" stroke="#fff" stroke-width="20"><circle cx="325" cy="420" r="72"/><circle cx="395" cy="420" r="72"/></g>
  <g fill="#fff"><text x="360" y="790" font-size="72" font-weight="700">把会议变成结果</text>
  <text x="360" y="862" font-size="32" opacity=".9">新一代办公助理 · 即将发布</text><text x="360" y="1010" font-size="26" opacity=".75">示例科技</text></g>`,
);

const FRAMES = 12;
const SECONDS = 10;
const eased = (time: number, from: number) => 1 - (1 - Math.min(Math.max(time - from, 0), 1)) ** 3;

/** The new start page, as it comes up piece by piece; the bar below runs with the time. */
function startPage(time: number): string {
  const block = (from: number, shape: string) =>
    `<g opacity="${eased(time, from)}" transform="translate(0 ${30 - 30 * eased(time, from)})">${shape}</g>`;
  return page(
    640,
    360,
    `<rect width="640" height="360" fill="#F3F2F6"/><rect width="640" height="44" fill="#fff"/>
    <circle cx="32" cy="22" r="9" fill="#6828F3"/>${many(4, (i) => `<rect x="${400 + i * 54}" y="18" width="38" height="8" rx="4" fill="#D8D5DE"/>`)}
    ${block(0.5, '<rect x="24" y="62" width="592" height="130" rx="12" fill="url(#brand)"/><text x="320" y="122" font-size="30" font-weight="700" fill="#fff">今天要做什么？</text><rect x="200" y="142" width="240" height="28" rx="14" fill="#fff" opacity=".9"/>')}
    ${many(3, (i) =>
      block(
        2 + i * 1.2,
        `<rect x="${24 + i * 202}" y="208" width="188" height="108" rx="12" fill="#fff"/><circle cx="${54 + i * 202}" cy="238" r="12" fill="${['#6828F3', '#048BF9', '#3BA55C'][i]}"/>${many(3, (line) => `<rect x="${42 + i * 202}" y="${262 + line * 16}" width="${150 - line * 34}" height="7" rx="3" fill="#E5E5E5"/>`)}`,
      ),
    )}
    <rect y="354" width="${(640 * time) / SECONDS}" height="6" fill="#6828F3"/>`,
  );
}

async function makeClip(view: Page) {
  const pictures = ['-f', 'image2pipe', '-framerate', String(FRAMES), '-i', '-'];
  const sound = ['-f', 'lavfi', '-i', `sine=frequency=220:duration=${SECONDS},volume=0.1`];
  const coding = '-c:v libx264 -profile:v main -pix_fmt yuv420p -crf 27 -g 24 -c:a aac -b:a 24k -movflags +faststart';
  const ffmpeg = spawn(
    'ffmpeg',
    ['-y', '-v', 'error', ...pictures, ...sound, ...coding.split(' '), at('start-page.mp4')],
    {
      stdio: ['pipe', 'inherit', 'inherit'],
    },
  );
  await view.setViewportSize({ width: 640, height: 360 });
  for (let frame = 0; frame < FRAMES * SECONDS; frame++) {
    await view.setContent(startPage(frame / FRAMES));
    ffmpeg.stdin.write(await view.screenshot({ type: 'png' }));
  }
  ffmpeg.stdin.end();
  await once(ffmpeg, 'close');
}

async function make() {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
  const view = await browser.newPage();
  const draw = async (name: string, html: string, width: number, height: number) => {
    await view.setViewportSize({ width, height });
    await view.setContent(html);
    await view.screenshot({ path: at(name), type: 'jpeg', quality: 72 });
  };
  await draw('hall.jpg', hall, 1200, 800);
  await draw('poster.jpg', poster, 720, 1080);
  await draw('start-page.jpg', startPage(6), 640, 360);
  await makeClip(view);
  await browser.close();
}

void make();
