/** A browser keeps what pages of other addresses store from everybody else. */
export const forgetWebPages = async (): Promise<void> => {};
