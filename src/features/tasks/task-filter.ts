import { REQUEST_STATUS_FILTERS } from './request/request-rules';
import { statusOptions, type TaskFilter, type TaskTab } from './task-rules';

/** A filter out of whatever the device has stored, without what the tab doesn't offer. */
export function storedFilter(tab: TaskTab, value: unknown): TaskFilter {
  const { status, keyword } = Object(value) as Partial<Record<keyof TaskFilter, unknown>>;
  const offered = tab === 'requests' ? REQUEST_STATUS_FILTERS : statusOptions(tab);
  return {
    status: offered.find((one) => one === status) ?? '',
    keyword: typeof keyword === 'string' ? keyword : '',
  };
}
