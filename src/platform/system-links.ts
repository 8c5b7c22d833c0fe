/** Calls the listener with every link from the system that the router does not ask about itself: none on a phone. */
export const onSystemLink = (_: (link: string) => void): void => {};
