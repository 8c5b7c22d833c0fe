export type CallOutput = 'earpiece' | 'earphones' | 'speaker';

// The browser plays a call where it plays everything else, and asks for nothing but the microphone.
export const startCallAudio = async (_output: CallOutput, _onMoved: (output: CallOutput) => void): Promise<void> => {};
export const stopCallAudio = async (): Promise<void> => {};
export const selectCallOutput = async (_output: CallOutput): Promise<void> => {};
export const askForEarphones = async (): Promise<void> => {};
export const setCallProximity = async (_on: boolean): Promise<boolean> => false;
