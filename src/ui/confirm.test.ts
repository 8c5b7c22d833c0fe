import { alertStore } from '@/platform/alert.web';
import { confirmAsync } from './confirm';

test.each([
  ['yes', () => alertStore.current()!.buttons[1]!.onPress!(), true],
  ['no', () => alertStore.current()!.buttons[0]!.onPress!(), false],
  ['nothing', () => alertStore.current()!.options.onDismiss!(), false],
])('whoever says %s is understood', async (_, answer, sure) => {
  const asked = confirmAsync({ title: '删除', message: '', confirm: '删除' });
  answer();
  alertStore.close();
  expect(await asked).toBe(sure);
});
