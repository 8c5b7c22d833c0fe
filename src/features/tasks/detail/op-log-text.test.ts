import { setLocale } from '@/i18n/locale';
import { opLogText } from './op-log-text';

afterEach(() => setLocale('zh-Hans'));

test.each([
  ['更新了任务说明，将优先级修改为高', 'changed the instructions, changed the priority to high'],
  [
    '林一将标题修改为「先画，再说」，更新了完成标准',
    '林一 changed the title to “先画，再说”, updated the completion criteria',
  ],
])('%s is translated change by change', async (line, shown) => {
  await setLocale('en');
  expect(opLogText(line)).toBe(shown);
});
