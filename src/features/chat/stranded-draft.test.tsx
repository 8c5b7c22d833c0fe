import { fireEvent, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { EMPTY_DRAFT } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import { useUnsentIn } from '@/features/conversations/sending/unsent-in.data';
import { StrandedDraft } from './stranded-draft';

const photo = { localId: '1', name: '合影.jpg', size: 3, image: true, progress: 100, status: 'done' } as const;

test.each([
  ['words', { text: '我也来' }, '我也来'],
  ['a photo', { attachments: [photo] }, '合影.jpg'],
])('%s that nobody can send any more can be given up, and the mark of their chat goes along', (_, draft, shown) => {
  useDrafts.setState({ drafts: { group: { ...EMPTY_DRAFT, ...draft, hasFailed: true } } });
  renderApp(<StrandedDraft draftKey="group" />);
  expect(screen.getByText(shown)).toBeTruthy();
  fireEvent.press(screen.getByRole('button', { name: '关闭' }));
  expect([screen.queryByText(shown), useUnsentIn.getState()]).toEqual([null, []]);
});
