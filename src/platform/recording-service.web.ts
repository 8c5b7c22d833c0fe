/** A browser keeps a page with an open microphone going by itself. */
export const startRecordingService = async (
  _title: string,
  _text: string,
  _options?: { url?: string; isIdle?: boolean },
): Promise<boolean> => false;

export const stopRecordingService = async (): Promise<void> => {};
