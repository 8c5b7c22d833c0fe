import { isUnderWay, underWay } from './under-way';

test('one thing at a time is done with an object, and the next one also after a failure', async () => {
  const done: string[] = [];
  const share = () => underWay(['file'], 'share', async () => void done.push('share'));
  const download = underWay(['file'], 'download', async () => {
    await share();
    throw new Error('no line');
  });
  await expect(download).rejects.toThrow('no line');
  expect([isUnderWay('file'), ...done]).toEqual([false]);
  await share();
  expect(done).toEqual(['share']);
});
