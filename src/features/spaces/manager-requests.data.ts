import { closeToProject, openProject } from '@/core/links/navigation';
import { screenRequests } from '@/core/links/screen-requests';

const composing = screenRequests();

/** Lets other screens begin a message in the chat of a space, while the calling one shows it. */
export const useComposeRequests = composing.useAnswer;

/** Begins a message to the project manager AI, for the person to change and send, and leads to its chat. */
export function askManager(spaceId: string, text: string): void {
  if (composing.ask(spaceId, text)) closeToProject(spaceId);
  else openProject(spaceId, { compose: text });
}
