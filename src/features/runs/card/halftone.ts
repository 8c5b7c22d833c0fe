import { color } from '@/ui/tokens';

// The still pattern that stands where a picture will be: dots of ten strengths, drawn as one path for each.

export type Shade = { fill: string; opacity: number };
export type DotPath = Shade & { path: string };

const SHADE_COUNT = 10;
/** The dots lie in the corners of equal triangles. */
const PITCH = { x: 9, y: (9 * Math.sqrt(3)) / 2 };

const channelsOf = (hex: string): number[] =>
  [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16));

const mix = (from: number[], to: number[], share: number): number[] =>
  from.map((channel, index) => Math.round(channel + (to[index]! - channel) * share));

/** From the brand's colour towards its second one, ever more opaque. */
const SHADES: Shade[] = Array.from({ length: SHADE_COUNT }, (_, index) => {
  const strength = (index + 0.5) / SHADE_COUNT;
  const brand = channelsOf(color.brand);
  const middle = mix(brand, channelsOf(color.brandSecondary), 0.5);
  const fill = `rgb(${mix(brand, middle, 0.55 * strength ** 2).join(', ')})`;
  return { fill, opacity: Number((0.16 + 0.8 * strength).toFixed(3)) };
});

const { sin, cos, exp, max, min, floor } = Math;

/** How strong the pattern is at each place: two waves and a bright spot, weaker towards the edges. */
function lightOf(width: number, height: number, phase: number, energy: number): (x: number, y: number) => number {
  const unit = max(width, height);
  const [midX, midY] = [width / 2 / unit, height / 2 / unit];
  const first = 0.62 + 0.4 * sin(0.144 + 2.3 * phase);
  const second = first + 2.1 + 0.35 * sin(0.108 + 1.7 * phase);
  const [spotX, spotY] = [midX + 0.3 * sin(0.504 + 2.1 * phase), midY + 0.28 * sin(1.708 + phase)];
  const gain = (0.6 + 0.4 * energy) * 0.88;
  return (x, y) => {
    const [u, v] = [x / unit, y / unit];
    const crest = (0.5 + 0.5 * cos(6.5 * (u * cos(first) + v * sin(first)) - 4.56 + 2 * phase)) ** 3;
    const ripple = 0.5 + 0.5 * cos(10.5 * (u * cos(second) + v * sin(second)) + 3 + phase);
    const glow = 0.4 * exp(-9 * ((u - spotX) ** 2 + (v - spotY) ** 2)) * (0.45 + 0.55 * crest);
    const vignette = 1 - 0.16 * (((u - midX) / midX) ** 2 + ((v - midY) / midY) ** 2);
    return min(1, max(0, (0.1 + 0.56 * crest + 0.26 * ripple ** 2 + glow) * gain * vignette));
  };
}

const short = (value: number): string => String(Math.round(value * 100) / 100);

function circle(x: number, y: number, radius: number): string {
  const [r, across] = [short(radius), short(2 * radius)];
  return `M${short(x - radius)} ${short(y)}a${r} ${r} 0 1 0 ${across} 0a${r} ${r} 0 1 0 -${across} 0`;
}

/** Fills a field with dots; another `phase` gives another picture, less `energy` a paler one. */
export function halftoneField(width: number, height: number, phase: number, energy: number): DotPath[] {
  const paths = SHADES.map(() => '');
  const columns = max(1, floor((width - PITCH.x / 2) / PITCH.x) + 1);
  const rows = max(1, floor(height / PITCH.y) + 1);
  const left = (width - ((columns - 1) * PITCH.x + PITCH.x / 2)) / 2;
  const top = (height - (rows - 1) * PITCH.y) / 2;
  const lightAt = lightOf(width, height, phase, energy);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const x = left + PITCH.x * column + (row % 2 ? PITCH.x / 2 : 0);
      const y = top + PITCH.y * row;
      const light = lightAt(x, y);
      paths[min(SHADE_COUNT - 1, floor(light * SHADE_COUNT))] += circle(x, y, 0.65 + 2.41 * light ** 1.35);
    }
  }
  return SHADES.map((shade, index) => ({ ...shade, path: paths[index]! }));
}
