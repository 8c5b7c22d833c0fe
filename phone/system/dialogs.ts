import type { Part, System } from './system';
import type { View, Views } from './views';

const BUTTONS = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 } as const;

type Alert = Partial<Record<keyof typeof BUTTONS | 'title' | 'message', string>>;
type Answer = (what: string, button?: number) => void;
type Picking = { value: number; dialogButtons: Record<'positive' | 'negative', { label?: string }> };

/** The system's own windows. What stands in them has a function for its handle, which a press calls. */
export function dialogModules({ later }: System, views: Views): Record<string, Part> {
  const line = (text: string, handle?: () => void): View => ({
    tag: 0,
    name: 'RCTText',
    props: { text },
    handle,
    kids: [],
  });
  const close = () => {
    views.dialog = [];
  };
  const button = (label: string, press: () => void) =>
    line(label, () => {
      close();
      later(press);
    });

  /** Takes the day or time that stands there, or none. */
  const picker = (action: string): Part => ({
    open: ({ value: timestamp, dialogButtons: { positive, negative } }: Picking) =>
      new Promise((answer) => {
        views.dialog = [
          button(positive.label ?? 'OK', () => answer({ action, timestamp, utcOffset: 0 })),
          button(negative.label ?? 'Cancel', () => answer({ action: 'dismissedAction' })),
        ];
      }),
    dismiss: async () => {
      const isOpen = views.dialog.length > 0;
      close();
      return isOpen;
    },
  });

  const names = Object.keys(BUTTONS) as (keyof typeof BUTTONS)[];
  return {
    DialogManagerAndroid: {
      getConstants: () => ({ buttonClicked: 'buttonClicked', dismissed: 'dismissed', ...BUTTONS }),
      showAlert: ({ title, message, ...buttons }: Alert, _: unknown, answer: Answer) => {
        const texts = [title, message].filter((text) => text !== undefined);
        const offered = names.filter((name) => buttons[name]);
        const press = (name: keyof typeof BUTTONS) => () => answer('buttonClicked', BUTTONS[name]);
        views.leaveAlert = () => {
          views.leaveAlert = () => {};
          close();
          later(() => answer('dismissed'));
        };
        views.dialog = [
          ...texts.map((text) => line(text)),
          ...offered.map((name) => button(buttons[name]!, press(name))),
        ];
      },
    },
    RNCDatePicker: picker('dateSetAction'),
    RNCTimePicker: picker('timeSetAction'),
    RNCMaterialDatePicker: {},
    RNCMaterialTimePicker: {},
  };
}
