/** The screens of a meeting's room and of its recording are still to come. Until then nothing leads there. */
export const inMeeting = { isReady: false };
