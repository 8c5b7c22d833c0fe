import { expect } from '@playwright/test';
import { Library } from '../local-site/files/library';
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

test('a photo reaches its chat once, though Android ended the app behind the camera', async ({ startAs, site }) => {
  const uploaded = () =>
    site
      .of(Library)
      .of(site.enterprise.named('lin').id)
      .map(({ data }) => data.toString())
      .filter((content) => content.endsWith('天的白板'));
  const { person, files, system } = startAs('lin');
  const takePhoto = async (photo: string) => {
    files.photo = photo;
    await person.press('添加文件');
    await person.press('拍照');
  };
  await person.press('陈志远');
  await takePhoto('昨天的白板');
  await person.press('发送');
  await expect.poll(uploaded).toEqual(['昨天的白板']);
  await person.write('这是今天的白板');
  files.endsBehindCamera = true;
  await takePhoto('今天的白板');
  await expect.poll(() => system.isOver).toBe(true);

  const again = startAs('lin', system.device);
  await again.person.sees('这是今天的白板');
  await again.person.sees(/^移除 IMG_/);
  await expect.poll(uploaded).toEqual(['今天的白板', '昨天的白板']);
});
