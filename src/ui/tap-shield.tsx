import { StyleSheet, View } from 'react-native';
import { create } from 'zustand';
import { type Place, REACH } from './second-tap';

/** As long as it takes to read what has come to lie under one's finger. */
const SHIELDED_MS = 1200;

const useShield = create<{ place: Place | null }>(() => ({ place: null }));
let ending: ReturnType<typeof setTimeout> | undefined;

function shield(place: Place | null) {
  clearTimeout(ending);
  useShield.setState({ place });
  ending = setTimeout(() => useShield.setState({ place: null }), SHIELDED_MS);
}

/** Where somebody is pressing just now. */
let pressed: Place | null = null;

/** Does what a press means; a keyboard or a screen reader presses nowhere. */
export function pressAt({ pageX, pageY }: Partial<Place> = {}, press: () => void): void {
  pressed = pageX === undefined || pageY === undefined ? null : { pageX, pageY };
  try {
    press();
  } finally {
    pressed = null;
  }
}

/**
 * For what a press sends, and what then goes with its button: gives what to call when it goes. A second tap was meant for
 * that button, and not for what lies below it.
 */
export function shieldOfPress(): () => void {
  const place = pressed;
  return () => shield(place);
}

/** Lies above all screens, and takes what is not meant for them. */
export function TapShield() {
  const { place } = useShield();
  if (!place) return null;
  const at = { left: place.pageX - REACH, top: place.pageY - REACH };
  return <View aria-hidden onStartShouldSetResponder={() => true} style={[styles.shield, at]} />;
}

const styles = StyleSheet.create({
  shield: { position: 'absolute', zIndex: 1000, width: 2 * REACH, height: 2 * REACH },
});
