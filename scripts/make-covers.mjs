// Draws the covers of collaboration spaces into assets/images/covers: `node scripts/make-covers.mjs` after a change
// here. Needs Chromium.
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium } from '@playwright/test';

const SIZE = 400;

/** The sky from top to bottom, then three grounds, the furthest first, and what shines above them. */
const SCENES = [
  { sky: ['#8E6BFF', '#F3C6FF'], grounds: ['#7B5BE6', '#5A3CC4', '#3A2391'], light: '#FFF1D6', draw: hills },
  { sky: ['#5AB3F5', '#D8F1FF'], grounds: ['#3F95DD', '#2673BC', '#134F8E'], light: '#FFFFFF', draw: waves },
  { sky: ['#FF9A76', '#FFE3B8'], grounds: ['#F07C5E', '#CF5648', '#96353B'], light: '#FFF6DC', draw: dunes },
  { sky: ['#7ED3B2', '#E9F8DC'], grounds: ['#57B594', '#348E72', '#1B6450'], light: '#FFFBE0', draw: forest },
  { sky: ['#22285E', '#6A6FC1'], grounds: ['#3B4190', '#282C6B', '#171A47'], light: '#FFE9A8', draw: peaks },
  { sky: ['#F58CB2', '#FFE1E6'], grounds: ['#DD6794', '#B54678', '#7E2C5C'], light: '#FFFFFF', draw: city },
  { sky: ['#48C1C9', '#DDF7F0'], grounds: ['#2FA3AE', '#1C7F8D', '#0E5867'], light: '#FFF4CC', draw: sails },
  { sky: ['#F4B740', '#FFF0C4'], grounds: ['#E39A2B', '#BF741C', '#8A4D14'], light: '#FFFFFF', draw: fields },
];

const ground = (path, fill) => `<path d="${path} V400 H0 Z" fill="${fill}"/>`;
const sun = (x, y, r, fill) =>
  `<circle cx="${x}" cy="${y}" r="${r * 1.6}" fill="${fill}" opacity=".25"/><circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`;
const row = (count, draw) => Array.from({ length: count }, (_, index) => draw(index)).join('');

function hills({ grounds: [far, middle, near], light }) {
  return `${sun(280, 120, 38, light)}${ground('M0 240 C90 160 160 190 230 230 S350 190 400 210', far)}
    ${ground('M0 290 C70 250 150 230 240 280 S360 290 400 260', middle)}${ground('M0 350 C110 290 220 310 400 340', near)}`;
}

function waves({ grounds, light }) {
  const wave = (y, shift) => `M${-shift} ${y} ${row(5, () => 'q50 -34 100 0 t0 0')}`;
  return `${sun(120, 115, 36, light)}${grounds.map((fill, index) => ground(wave(220 + index * 58, index * 32), fill)).join('')}`;
}

function dunes({ grounds: [far, middle, near], light }) {
  return `${sun(200, 165, 62, light)}${ground('M0 260 Q120 180 250 250 T400 230', far)}
    ${ground('M0 300 Q90 310 200 260 Q300 215 400 300', middle)}${ground('M0 330 Q160 370 400 320', near)}`;
}

function forest({ grounds, light }) {
  const tree = (x, y, height, fill) =>
    `<path d="M${x} ${y - height} l${height * 0.36} ${height} h${-height * 0.72} Z" fill="${fill}"/>`;
  return `${sun(295, 110, 34, light)}${grounds
    .map((fill, index) => {
      const y = 250 + index * 60;
      const trees = row(9 - index, (at) =>
        tree(at * (50 + index * 12) + index * 14, y + 6, 74 + ((at * 37) % 40), fill),
      );
      return trees + ground(`M0 ${y} Q200 ${y - 22} 400 ${y}`, fill);
    })
    .join('')}`;
}

function peaks({ grounds: [far, middle, near], light }) {
  const stars = row(
    16,
    (at) =>
      `<circle cx="${(at * 83) % 400}" cy="${(at * 47) % 170}" r="${1.4 + (at % 3) * 0.7}" fill="#fff" opacity=".8"/>`,
  );
  return `${stars}${sun(110, 95, 30, light)}${ground('M0 270 L90 180 L150 235 L250 130 L400 270', far)}
    <path d="M250 130 l30 28 -18 12 -14 -10 -16 14 -10 -18 Z" fill="#fff" opacity=".85"/>
    ${ground('M0 310 L70 255 L170 325 L290 225 L400 310', middle)}${ground('M0 350 Q200 310 400 355', near)}`;
}

function city({ grounds, light }) {
  return `${sun(300, 105, 34, light)}${grounds
    .map((fill, index) => {
      const width = 38 + index * 12;
      return row(11, (at) => {
        const top = 190 + index * 62 - ((at * 53 + index * 31) % 70);
        return `<rect x="${at * width - index * 17}" y="${top}" width="${width - 5}" height="400" rx="5" fill="${fill}"/>`;
      });
    })
    .join('')}`;
}

function sails({ grounds: [far, middle, near], light }) {
  const boat = (x, y, size) =>
    `<path d="M${x} ${y - size} V${y} H${x + size * 0.6} Z M${x - 6} ${y - size * 0.8} V${y} H${x - size * 0.45} Z" fill="#fff"/>
     <path d="M${x - size * 0.55} ${y + 6} H${x + size * 0.7} L${x + size * 0.5} ${y + 20} H${x - size * 0.38} Z" fill="${near}"/>`;
  return `${sun(90, 100, 32, light)}${ground('M0 235 H400', far)}${boat(250, 262, 96)}
    ${ground('M0 290 Q100 270 200 290 T400 290', middle)}${boat(110, 312, 58)}${ground('M0 345 Q100 325 200 345 T400 345', near)}`;
}

function fields({ grounds: [far, middle, near], light }) {
  const furrows = row(
    9,
    (at) => `<path d="M200 262 L${at * 110 - 240} 400" stroke="${near}" stroke-width="7" opacity=".55"/>`,
  );
  return `${sun(200, 190, 56, light)}${ground('M0 235 Q100 205 200 235 T400 230', far)}${ground('M0 262 H400', middle)}${furrows}
    ${ground('M0 372 Q200 340 400 372', near)}`;
}

const pageOf = (
  scene,
) => `<body style="margin:0"><svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}">
  <defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="${scene.sky[0]}"/><stop offset=".75" stop-color="${scene.sky[1]}"/></linearGradient></defs>
  <rect width="400" height="400" fill="url(#sky)"/>${scene.draw(scene)}</svg></body>`;

const folder = fileURLToPath(new URL('../assets/images/covers/', import.meta.url));
mkdirSync(folder, { recursive: true });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
for (const [index, scene] of SCENES.entries()) {
  await page.setContent(pageOf(scene));
  await page.screenshot({ path: `${folder}cover-${index}.jpg`, type: 'jpeg', quality: 82 });
}
await browser.close();
