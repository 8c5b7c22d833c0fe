/** Browsers stay still. */
export const tapFeedback = () => {};
export const newsFeedback = () => {};
