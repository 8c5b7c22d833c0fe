import { DAYS } from '../company';
import { weekdayInWords } from '../moments';

/** What people on the phone say, one after the other and over again. */
export const TALK = [
  '评审的材料我看过了，第二部分可以再短一点。',
  '好，那我把竞品那一页放到附录里。',
  `演示环境${weekdayInWords(DAYS.review)}之前能准备好吗？`,
  '可以，接口文档今晚先发一版，你先看鉴权那一节。',
  '发布会的流程还要再对一遍，产品演示压到十五分钟以内。',
  '没问题，彩排的时候我们按这个时间走。',
];

/** What they have agreed on after each second line. */
const AGREED = ['评审材料的竞品部分移到附录', '接口文档今晚发出，先看鉴权一节', '发布会的产品演示压到十五分钟以内'];

export const agreedIn = (lines: unknown[]): string[] => AGREED.slice(0, Math.floor(lines.length / 2));
