const PIECES = /'((?:[^']|'')*)'|'.*|d{1,4}|y{1,4}/g;

function translate(piece: string, quoted?: string) {
  if (quoted !== undefined) return `[${quoted === '' ? "'" : quoted.replaceAll("''", "'")}]`; // else read as date parts
  if (piece.startsWith("'")) return '';
  return piece.length > 2 && piece.startsWith('d') ? piece : piece.toUpperCase();
}

/** The server's notation of a date pattern, such as "dddd, MMMM d, yyyy", in the one that dates are formatted with. */
export const getdatepattern = (pattern?: string) => pattern?.replace(PIECES, translate);
