import './scanner.css';
import { LocalizedStrings } from '../nls/localized-strings';

/** Answers what it finds in a frame, if anything. */
export type Look = (frame: ImageData) => Promise<string | undefined>;

const PAUSE_MS = 50;
const FRAME_WIDTH = 1280;

function openViewer(stream: MediaStream) {
  const dialog = document.createElement('dialog');
  const video = document.createElement('video');
  const button = document.createElement('button');
  Object.assign(video, { srcObject: stream, muted: true, playsInline: true });
  button.textContent = LocalizedStrings.MobileClient_Literals.Cancel;
  button.onclick = () => dialog.dispatchEvent(new Event('cancel'));
  dialog.className = 'scanner';
  dialog.append(video, button);
  document.body.append(dialog);
  dialog.showModal();
  return { dialog, video };
}

async function watch(video: HTMLVideoElement, look: Look, isOver: () => boolean) {
  await video.play();
  const canvas = new OffscreenCanvas(1, 1);
  while (!isOver()) {
    canvas.width = FRAME_WIDTH;
    canvas.height = Math.round((FRAME_WIDTH * video.videoHeight) / video.videoWidth) || 1;
    const context = canvas.getContext('2d', { willReadFrequently: true }) as OffscreenCanvasRenderingContext2D;
    context.drawImage(video, 0, 0, canvas.width, canvas.height);
    const found = await look(context.getImageData(0, 0, canvas.width, canvas.height));
    if (found) return found;
    await new Promise(done => setTimeout(done, PAUSE_MS));
  }
  return undefined;
}

/** Shows what the camera sees until something is found; nothing when the user cancels. */
export async function scanWithCamera(look: Look) {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: FRAME_WIDTH } },
  });
  const { dialog, video } = openViewer(stream);
  let isCancelled = false;
  dialog.addEventListener('cancel', () => {
    isCancelled = true;
  });
  try {
    return await watch(video, look, () => isCancelled);
  } finally {
    for (const track of stream.getTracks()) track.stop();
    dialog.remove();
  }
}
