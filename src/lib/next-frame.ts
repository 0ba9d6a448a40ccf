/** Once the browser has shown what is drawn now. */
export const nextFrame = () =>
  new Promise<void>(settle => {
    requestAnimationFrame(() => setTimeout(settle));
  });
