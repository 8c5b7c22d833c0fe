import { CurrentReportDto } from './reports';

test.each([
  [{ required: false, reason: 'no_rule' }, true],
  [{ required: true }, false],
  [{ required: false }, false],
])('%j as the current report: %s', (answer, valid) => {
  expect(CurrentReportDto.safeParse(answer).success).toBe(valid);
});
