import { BlurTargetView, type BlurViewProps, BlurView as ExpoBlurView } from 'expo-blur';
import { createRef } from 'react';
import type { View, ViewProps } from 'react-native';

const target = createRef<View>();

/** Holds what a `BlurView` blurs: Android has to be told. The screen in front has one at most. */
export const BlurTarget = (props: ViewProps) => <BlurTargetView {...props} ref={target} />;

/** Blurs the `BlurTarget` behind it; devices that can't do it fast enough show a light veil instead. */
export const BlurView = (props: BlurViewProps) => (
  <ExpoBlurView {...props} blurTarget={target} blurMethod="dimezisBlurViewSdk31Plus" />
);
