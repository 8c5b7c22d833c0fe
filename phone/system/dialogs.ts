import type { Part, System } from './system';
import type { View, Views } from './views';

const BUTTONS = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 } as const;

type Dialog = Partial<Record<keyof typeof BUTTONS | 'title' | 'message', string>>;
type Answer = (what: string, button?: number) => void;

/** The system's own alerts. Whatever is drawn by the system has a function for its handle, which a press calls. */
export function dialogModule({ later }: System, views: Views): Part {
  return {
    getConstants: () => ({ buttonClicked: 'buttonClicked', dismissed: 'dismissed', ...BUTTONS }),
    showAlert: ({ title, message, ...buttons }: Dialog, _: unknown, answer: Answer) => {
      const line = (text: string, handle?: () => void): View => ({
        tag: 0,
        name: 'RCTText',
        props: { text },
        handle,
        kids: [],
      });
      const press = (button: number) => () => {
        views.dialog = [];
        later(() => answer('buttonClicked', button));
      };
      const names = Object.keys(BUTTONS) as (keyof typeof BUTTONS)[];
      const offered = names.filter((name) => buttons[name]);
      views.dialog = [
        ...[title, message].filter((text) => text !== undefined).map((text) => line(text)),
        ...offered.map((name) => line(buttons[name]!, press(BUTTONS[name]))),
      ];
    },
  };
}
