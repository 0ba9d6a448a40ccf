const SCROLL_MS = 500;

let latest = 0;

/** Scrolls the page to a place, and settles once it is there or is sent elsewhere. */
export function scrollPage(top: number) {
  const from = scrollY;
  const begin = performance.now();
  const isInstant = matchMedia('(prefers-reduced-motion: reduce)').matches;
  latest += 1;
  const turn = latest;
  return new Promise<void>(settle => {
    const step = () => {
      if (turn !== latest) return settle();
      const part = isInstant ? 1 : Math.min(1, (performance.now() - begin) / SCROLL_MS);
      scrollTo(0, from + (top - from) * (1 - (1 - part) ** 3));
      if (part === 1) settle();
      else requestAnimationFrame(step);
    };
    step();
  });
}
