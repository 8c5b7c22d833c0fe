import { defaultAvatar } from './people';

test.each([
  ['', 'file-text', '#EEE8FE'],
  ['合同审核专员', 'target', '#F1E9FB'],
  ['Research Assistant', 'mail', '#F1E9FB'],
])('the mark of "%s" is the one that every client shows', (name, icon, color) => {
  expect(defaultAvatar(name)).toEqual({ icon, color });
});
