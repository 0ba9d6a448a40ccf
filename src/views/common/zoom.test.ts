import { expect, test } from 'vitest';
import { pinchZoom } from './zoom';

test('what lies under the fingers stays there, and the picture never gets smaller than its area', () => {
  const area = document.createElement('div');
  const picture = document.createElement('div');
  area.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 200px; height: 200px; overflow: auto';
  picture.style.cssText = 'width: 100%; aspect-ratio: 1';
  area.append(picture);
  document.body.append(area);
  const zoom = pinchZoom(area, picture);
  const pinch = (type: string, ...places: [number, number][]) => {
    const touches = places.map(
      ([clientX, clientY], identifier) => new Touch({ identifier, target: area, clientX, clientY }),
    );
    area.dispatchEvent(new TouchEvent(type, { touches, cancelable: true }));
  };
  const place = () => [picture.offsetWidth, area.scrollLeft, area.scrollTop];

  pinch('touchstart', [90, 100], [110, 100]);
  pinch('touchmove', [80, 100], [120, 100]);
  expect(place()).toEqual([400, 100, 100]);
  pinch('touchmove', [99, 100], [101, 100]);
  expect(picture.offsetWidth).toBe(200);
  pinch('touchmove', [0, 100], [200, 100]);
  expect(picture.offsetWidth).toBe(1000);
  zoom.reset();
  expect(place()).toEqual([200, 0, 0]);
  area.remove();
});
