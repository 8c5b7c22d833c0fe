import { CameraView, useCameraPermissions } from 'expo-camera';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { onAppActivity } from './app-state';

/** Whether this device can read codes at all. */
export const canScanCodes = (): boolean => true;

/** Fills its parent with the back camera's picture and reports every QR code in it. */
export function QrCamera({ onRead }: { onRead: (text: string) => void }) {
  return (
    <CameraView
      style={StyleSheet.absoluteFill}
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
      onBarcodeScanned={({ data }) => onRead(data)}
    />
  );
}

export type CameraPermission = {
  /** null until the system has told. */
  granted: boolean | null;
  canAskAgain: boolean;
  ask: () => void;
};

export function useCameraPermission(): CameraPermission {
  const [permission, request, refresh] = useCameraPermissions();

  // Whoever comes back from the system's settings may have allowed it there.
  useEffect(
    () =>
      onAppActivity((activity) => {
        if (activity === 'active') void refresh().catch(() => {});
      }),
    [refresh],
  );

  return {
    granted: permission?.granted ?? null,
    canAskAgain: permission?.canAskAgain ?? true,
    ask: () => void request().catch(() => {}),
  };
}
