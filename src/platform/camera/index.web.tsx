import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';

import { files } from '../files/index.web';
import { encode } from '../image-editor/encode';
import type { CameraAccess, CameraPermission, CameraViewProps, Facing, Shot } from './types';

const GRANTED: CameraPermission = { granted: true, canAskAgain: true };

/** Some browsers don't tell what the user has answered; then the last answer on this page counts. */
let lastAnswer: CameraPermission = { granted: false, canAskAgain: true };

async function toldPermission(): Promise<CameraPermission | null> {
  try {
    const { state } = await navigator.permissions.query({ name: 'camera' });
    return { granted: state === 'granted', canAskAgain: state !== 'denied' };
  } catch {
    return null;
  }
}

export const cameraAccess: CameraAccess = {
  // A browser needs most of a second to find its cameras for the first time.
  prepare: () => void navigator.mediaDevices?.enumerateDevices().catch(() => {}),
  permission: async () => (await toldPermission()) ?? lastAnswer,
  async askPermission() {
    try {
      release(await open('back'));
      lastAnswer = GRANTED;
    } catch (failure) {
      const isRefused = failure instanceof DOMException && failure.name === 'NotAllowedError';
      // Any other failure is the camera's own, and the view will report it.
      lastAnswer = isRefused ? { granted: false, canAskAgain: (await toldPermission())?.canAskAgain ?? true } : GRANTED;
    }
    return lastAnswer;
  },
  openSettings: null,
};

/** The same wish for both sides, and no cutting by the browser: an upright camera would otherwise give a square. */
const SIZE = { width: { ideal: 2048 }, height: { ideal: 2048 }, resizeMode: 'none' };

async function open(facing: Facing): Promise<MediaStream> {
  const facingMode = facing === 'back' ? 'environment' : 'user';
  return navigator.mediaDevices.getUserMedia({ video: { ...SIZE, facingMode } });
}

function release(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

export function CameraView({ ref, facing, torch, zoomFactor, pictureSize, onReady, onFailure }: CameraViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  /** Settles when the first picture shows, or when none will. */
  const started = useRef<Promise<void>>(null);
  const [track, setTrack] = useState<MediaStreamTrack>();
  const ready = useEffectEvent(onReady);
  const failed = useEffectEvent(onFailure);

  useEffect(() => {
    const element = video.current!;
    const opened = open(facing);
    let isShown = true;
    const show = async () => {
      const stream = await opened;
      if (!isShown) return;
      const [first] = stream.getVideoTracks();
      // Unplugged, or the permission was taken back. The last picture would stay, and become the photo.
      first?.addEventListener('ended', () => failed(new Error('The camera has stopped.')));
      element.srcObject = stream;
      await element.play();
      setTrack(first);
      ready();
    };
    started.current = show().catch((failure: Error) => {
      if (isShown) failed(failure);
    });
    return () => {
      isShown = false;
      element.srcObject = null;
      opened.then(release, () => {});
    };
  }, [facing]);

  useEffect(() => {
    if (!track || !('torch' in (track.getCapabilities?.() ?? {}))) return;
    // A light that stays off is seen at once, and is no reason to end the camera.
    track.applyConstraints({ ...SIZE, advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {});
  }, [track, torch]);

  useImperativeHandle(ref, () => ({
    pictureSizes: () => Promise.resolve([]),
    async takePicture(kind) {
      await started.current;
      const longSide = Math.max(...pictureSize.split('x').map(Number));
      return video.current && shoot(video.current, { zoomFactor, longSide, quality: kind === 'photo' ? 1 : 0.6 });
    },
  }));

  const style = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' } as const;
  return <video ref={video} muted playsInline style={{ ...style, scale: zoomFactor, pointerEvents: 'none' }} />;
}

/** Exactly what the upright 3:4 view shows, also of a camera that lies on its side. */
async function shoot(
  video: HTMLVideoElement,
  { zoomFactor, longSide, quality }: { zoomFactor: number; longSide: number; quality: number },
): Promise<Shot | null> {
  const { videoWidth, videoHeight } = video;
  if (video.readyState < video.HAVE_CURRENT_DATA || videoWidth === 0) return null;
  const shownHeight = Math.min(videoHeight, videoWidth / 0.75);
  const [partWidth, partHeight] = [(shownHeight * 0.75) / zoomFactor, shownHeight / zoomFactor];
  const height = Math.round(Math.min(longSide, shownHeight));
  const canvas = new OffscreenCanvas(Math.round(height * 0.75), height);
  const context = canvas.getContext('2d');
  if (!context) return null;
  context.imageSmoothingQuality = 'high';
  const [left, top] = [(videoWidth - partWidth) / 2, (videoHeight - partHeight) / 2];
  context.drawImage(video, left, top, partWidth, partHeight, 0, 0, canvas.width, canvas.height);
  const uri = `${files.cache}Camera/${crypto.randomUUID()}.jpg`;
  await files.writeBytes(uri, await encode(canvas, quality));
  return { uri, exif: null };
}
