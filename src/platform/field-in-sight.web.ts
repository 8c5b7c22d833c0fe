/** The browser itself scrolls to where somebody writes. */
export const useFieldInSight = () => ({});
