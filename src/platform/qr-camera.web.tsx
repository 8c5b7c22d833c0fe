import { createElement, useEffect, useEffectEvent, useRef, useState } from 'react';

type Detector = { detect: (picture: HTMLVideoElement) => Promise<{ rawValue: string }[]> };
type DetectorClass = new (options: { formats: string[] }) => Detector;

const READ_EVERY_MS = 300;

const detectorClass = (): DetectorClass | undefined =>
  (globalThis as { BarcodeDetector?: DetectorClass }).BarcodeDetector;

/** Whether this device can read codes at all; of the browsers, only some can. */
export const canScanCodes = (): boolean => detectorClass() !== undefined && Boolean(navigator.mediaDevices);

/** Fills its parent with the camera's picture and reports every QR code in it. */
export function QrCamera({ onRead }: { onRead: (text: string) => void }) {
  const video = useRef<HTMLVideoElement>(null);
  const report = useEffectEvent(onRead);

  useEffect(() => {
    const Detector = detectorClass();
    if (!Detector) return;
    const detector = new Detector({ formats: ['qr_code'] });
    let stream: MediaStream | null = null;
    let closed = false;
    const stop = () => {
      for (const track of stream?.getTracks() ?? []) track.stop();
    };
    openCamera().then(
      (opened) => {
        stream = opened;
        if (closed) stop();
        else if (video.current) video.current.srcObject = opened;
      },
      () => {},
    );
    const timer = setInterval(async () => {
      if (!video.current?.videoWidth) return;
      const codes = await detector.detect(video.current).catch(() => []);
      if (!closed) for (const { rawValue } of codes) report(rawValue);
    }, READ_EVERY_MS);
    return () => {
      closed = true;
      clearInterval(timer);
      stop();
    };
  }, []);

  const style = { position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'cover' };
  return createElement('video', { ref: video, autoPlay: true, muted: true, playsInline: true, style });
}

const openCamera = () => navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });

export type CameraPermission = {
  /** null until the system has told. */
  granted: boolean | null;
  canAskAgain: boolean;
  ask: () => void;
};

export function useCameraPermission(): CameraPermission {
  const [granted, setGranted] = useState<boolean | null>(null);
  const [canAskAgain, setCanAskAgain] = useState(true);

  useEffect(() => {
    navigator.permissions.query({ name: 'camera' as PermissionName }).then(
      ({ state }) => {
        setGranted(state === 'granted');
        setCanAskAgain(state !== 'denied');
      },
      () => setGranted(false),
    );
  }, []);

  const ask = () => {
    openCamera().then(
      (stream) => {
        for (const track of stream.getTracks()) track.stop();
        setGranted(true);
      },
      () => setCanAskAgain(false),
    );
  };
  return { granted, canAskAgain, ask };
}
