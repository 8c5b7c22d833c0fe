import { requireOptionalNativeModule } from 'expo';

/** Forgets what the web pages inside the app have kept, such as who was signed in to them. */
export const forgetWebPages = async (): Promise<void> =>
  requireOptionalNativeModule<{ forget: () => Promise<void> }>('WebPages')?.forget();
