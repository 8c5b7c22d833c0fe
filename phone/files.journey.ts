import { expect } from '@playwright/test';
import { test } from './fixtures';

test('a file goes up and reaches somebody else, who opens and keeps it', async ({ startAs }) => {
  const [lin, chen] = [startAs('lin'), startAs('chen')];
  await lin.person.press('陈志远');
  await lin.person.press('添加文件');
  lin.files.chosen = [{ name: '清单 [终].txt', content: '椅子 40 把' }];
  await lin.person.press('手机文件');
  await lin.person.press('发送');
  await chen.person.press('林晓雯');
  await chen.person.press(/清单 \[终\]\.txt/);
  await chen.person.sees('椅子 40 把');
  await chen.person.press('下载');
  // The system asks where it should go.
  await expect
    .poll(() => chen.system.opened.map(decodeURIComponent))
    .toEqual([expect.stringMatching(/清单 \[终\]\.txt$/)]);
  chen.system.go('active');
  await chen.person.sees('椅子 40 把');
});

test('what somebody says is written down while they speak, also when the phone has just asked for the microphone', async ({
  startAs,
}) => {
  const { person } = startAs('lin');
  await person.press('陈志远');
  await person.press('语音输入');
  await person.press('允许');
  await person.sees(/^下周一/);
  expect(person.reads()).toContain('录音中');
  await person.press('发送');
  await person.sees(/^下周一/);
});

test('a photo reaches its chat though Android ended the app behind the camera', async ({ startAs }) => {
  const { person, files, system } = startAs('lin');
  await person.press('陈志远');
  await person.write('这是今天的白板');
  await person.press('添加文件');
  files.endsBehindCamera = true;
  await person.press('拍照');
  await expect.poll(() => system.isOver).toBe(true);
  const taken = [{ name: '白板.jpg', content: 'x' }];
  const { person: again } = startAs('lin', { store: system.device.store, taken });
  await again.sees('这是今天的白板');
  await again.sees(/白板\.jpg/);
});
