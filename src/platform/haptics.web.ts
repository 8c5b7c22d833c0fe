/** Browsers stay still. */
export const tapFeedback = () => {};
