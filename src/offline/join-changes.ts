interface Versions<T> {
  /** As this device got it, and as it was sent before, which the web service may have taken or not. */
  known: readonly (readonly T[])[];
  /** As the user has left it. */
  own: readonly T[];
  /** As the web service has it by now. */
  present: readonly T[];
}

/** For a list that is saved as a whole: what was added, changed or removed here, and all else as others have left it, in the user's order. */
export function joinChanges<T>(
  { known, own, present }: Versions<T>,
  textOf: (item: T) => string,
  isSame: (mine: T, theirs: T) => boolean,
) {
  const missingIn = (list: readonly T[]) => {
    const texts = new Set(list.map(textOf));
    return (item: T) => !texts.has(textOf(item));
  };
  const changed = own.filter(item => known.some(list => missingIn(list)(item)));
  const replaced = [...changed, ...known.flat().filter(missingIn(own))];
  const kept = present.filter(theirs => !replaced.some(mine => isSame(mine, theirs)));
  const asShown = own.flatMap(mine => (changed.includes(mine) ? mine : kept.filter(theirs => isSame(mine, theirs))));
  return [...new Set([...asShown, ...kept])];
}
