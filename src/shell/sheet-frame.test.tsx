import { act, screen } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { toast } from '@/ui';
import { SheetFrame } from './sheet-frame';

test('a sheet has the title that its screen gives it, and tells how something went', async () => {
  renderRouter({
    _layout: () => (
      <Stack screenLayout={SheetFrame}>
        <Stack.Screen name="reminders" options={{ presentation: 'formSheet', headerShown: true, title: '' }} />
      </Stack>
    ),
    index: () => <Text>below</Text>,
    reminders: () => (
      <>
        <Stack.Screen options={{ title: '任务' }} />
        <Text>content</Text>
      </>
    ),
  });
  await act(async () => router.push('/reminders'));
  expect(screen.getByText('content')).toBeTruthy();
  expect(screen.getByRole('heading', { name: '任务' })).toBeTruthy();
  act(() => toast('已更新'));
  expect(screen.getByText('已更新')).toBeTruthy();
});
