import { meetingAddress } from './meeting-link';

test.each([
  ['meet.example.com/room', 'https://meet.example.com/room'],
  ['meet.corp.com:8443/x', 'https://meet.corp.com:8443/x'],
  ['meet.corp.com:8443?id=1', 'https://meet.corp.com:8443?id=1'],
  ['HTTP://meet.example.com', 'HTTP://meet.example.com'],
  ['zoommtg://example.com/join', 'zoommtg://example.com/join'],
  ['com.example.app:123456', 'com.example.app:123456'],
  [' javascript:alert(1)', null],
  ['DATA:text/html,x', null],
])('%s leads to %s', (link, address) => {
  expect(meetingAddress(link)).toBe(address);
});
