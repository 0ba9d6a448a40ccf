import { createCanvas, type Size } from './picture';

/** Makes this browser behave as the installed application, or no longer. */
export function actAsPhone(isPhone = true) {
  const address = new URL(location.href);
  address.searchParams.delete('device');
  if (isPhone) address.searchParams.set('device', 'phone');
  history.replaceState(null, '', address);
}

/** A small photo for tests, painted on white. */
export async function paint(size: Size, brush: (context: OffscreenCanvasRenderingContext2D) => void) {
  const { canvas, context } = createCanvas(size);
  context.fillStyle = 'white';
  context.fillRect(0, 0, size.width, size.height);
  brush(context);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 });
}
