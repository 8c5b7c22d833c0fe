/** A notification of the system, as far as the app reads it. */
export type SystemNotification = {
  id: string;
  date: number;
  title: string;
  body: string;
  /** Where the sender's own fields may be, the likeliest place first: it depends on how the notification came. */
  sources: unknown[];
};

export type NotificationPermission = { status: 'granted' | 'denied' | 'undetermined'; canAskAgain: boolean };

/** How the system shows a notification that comes while the app runs: "silent" only lists it in the shade. */
export type Presentation = 'alert' | 'silent' | 'none';
