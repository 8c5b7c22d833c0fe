import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { EMPTY_DRAFT } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import { useUnsentIn } from '@/features/conversations/sending/unsent-in.data';
import { showAlert } from '@/platform/alert';
import { StrandedDraft } from './stranded-draft';

jest.mock('@/platform/alert');

const photo = { localId: '1', name: '合影.jpg', size: 3, image: true, progress: 100, status: 'done' } as const;

test.each([
  ['words', { text: '我也来' }, '我也来'],
  ['a photo', { attachments: [photo] }, '合影.jpg'],
])(
  '%s that nobody can send any more can be given up, and the mark of their chat goes along',
  async (_, draft, shown) => {
    useDrafts.setState({ drafts: { group: { ...EMPTY_DRAFT, ...draft, hasFailed: true } } });
    renderApp(<StrandedDraft draftKey="group" />);
    // Whoever didn't mean to keeps them.
    for (const button of [0, 1]) {
      expect(screen.getByText(shown)).toBeTruthy();
      jest.mocked(showAlert).mockImplementationOnce((_title, _message, buttons) => buttons?.at(button)?.onPress?.());
      await act(() => fireEvent.press(screen.getByRole('button', { name: '关闭' })));
    }
    expect([screen.queryByText(shown), useUnsentIn.getState()]).toEqual([null, []]);
  },
);
