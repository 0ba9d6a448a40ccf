interface PhotoReply {
  code: number;
  errorMessage: string;
  isSaved: boolean;
  /** The new photo numbers, by what was sent. */
  numbers: ReadonlyMap<string, number>;
}

/** Reads what the web service answers to an uploaded photo; a reply that cannot be read has stored nothing. */
export function readPhotoReply(text: string): PhotoReply {
  const reply = new DOMParser().parseFromString(text, 'text/xml');
  const textOf = (name: string) => reply.getElementsByTagName(name)[0]?.textContent?.trim();
  const entries = [...(reply.getElementsByTagName('ModifiedPhotoNos')[0]?.children ?? [])];
  const errorMessage = textOf('ErrorMessage');
  const isReadable = errorMessage !== undefined && !reply.querySelector('parsererror');
  return {
    code: Number(textOf('ResponseCode')),
    errorMessage: errorMessage ?? '',
    isSaved: isReadable && !errorMessage && (textOf('SaveSucceeded') ?? 'true') === 'true',
    numbers: new Map(
      entries.map(({ children: [identifier, number] }) => [
        identifier?.textContent?.trim() ?? '',
        Number(number?.textContent),
      ]),
    ),
  };
}
