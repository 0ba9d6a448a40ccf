/** Which of the letters to leave out, evenly spread, so that the others have room. */
export const hiddenLetters = (total: number, hidden: number) =>
  Array.from({ length: hidden }, (_, index) => Math.floor((index * total) / hidden) + Math.floor(total / (2 * hidden)));

/** Shows as many letters as there is room for. */
export function fitLetters(index: HTMLElement) {
  const letters = [...index.children] as HTMLElement[];
  for (const letter of letters) letter.hidden = false;
  const excess = index.scrollHeight - index.clientHeight;
  if (excess <= 0) return;
  const count = Math.min(letters.length, Math.ceil(excess / letters[0].offsetHeight));
  for (const place of hiddenLetters(letters.length, count)) letters[place].hidden = true;
}

const codeOf = (text: string) => text.toLowerCase().charCodeAt(0);

/** The place of the first label that begins with the letter or a later character, else of the last label. */
export function placeOfLetter(labels: string[], letter: string) {
  const place = labels.findIndex(label => codeOf(label) >= codeOf(letter));
  return place < 0 ? labels.length - 1 : place;
}
