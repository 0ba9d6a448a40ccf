import { clock } from '../../lib/clock';

const MIN_HEIGHT_PX = 36;

function fit(textArea: HTMLTextAreaElement) {
  const { style } = textArea;
  Object.assign(style, { minHeight: '0', height: '0', maxHeight: '0' });
  const borders = textArea.offsetHeight - textArea.clientHeight;
  const height = textArea.scrollHeight + borders;
  Object.assign(style, { minHeight: `${MIN_HEIGHT_PX}px`, height: `${height}px`, maxHeight: 'none' });
}

const grow = (event: Event) => fit(event.currentTarget as HTMLTextAreaElement);

/** Lets a text area be as high as its text. */
export async function autoGrowTextArea(textArea: HTMLTextAreaElement) {
  for (const name of ['keyup', 'change', 'input', 'paste']) textArea.addEventListener(name, grow);
  await clock.wait(0); // styles come with the drawing under way
  fit(textArea);
}
