const LARGEST = 5;

const distance = ([a, b]: TouchList) => Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);

/** Lets two fingers enlarge what an area shows; one finger then scrolls the area. */
export function pinchZoom(area: HTMLElement, content: HTMLElement) {
  let zoom = 1;
  let lastDistance = 0;

  /** What lies under the fingers stays there. */
  const scale = (factor: number, clientX: number, clientY: number) => {
    const next = Math.min(LARGEST, Math.max(1, zoom * factor));
    const { left, top } = area.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    const growth = next / zoom;
    const [scrollLeft, scrollTop] = [(area.scrollLeft + x) * growth - x, (area.scrollTop + y) * growth - y];
    zoom = next;
    content.style.width = `${zoom * 100}%`;
    area.scrollTo(scrollLeft, scrollTop);
  };

  const follow = (event: TouchEvent) => {
    const { touches } = event;
    if (touches.length !== 2) return;
    event.preventDefault();
    const now = distance(touches);
    const [a, b] = touches;
    if (event.type === 'touchmove') scale(now / lastDistance, (a.clientX + b.clientX) / 2, (a.clientY + b.clientY) / 2);
    lastDistance = now;
  };
  area.addEventListener('touchstart', follow, { passive: false });
  area.addEventListener('touchmove', follow, { passive: false });
  // A pinch on a touchpad comes as a turn of the wheel.
  area.addEventListener(
    'wheel',
    event => {
      if (!event.ctrlKey) return;
      event.preventDefault();
      scale(Math.exp(-event.deltaY / 100), event.clientX, event.clientY);
    },
    { passive: false },
  );

  return { reset: () => scale(1 / zoom, 0, 0) };
}
