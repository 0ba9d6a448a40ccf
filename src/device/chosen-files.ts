const RELEASED_AFTER_MS = 100;
const UNKNOWN_TYPE = 'data:application/octet-stream';

/** Lets the user choose a file, at once, since browsers open the choice only right after a tap; none when cancelled. */
export function chooseFile(accept: string, capture?: 'environment'): Promise<File | undefined> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept, hidden: true, capture });
  document.body.append(input); // some browsers forget an input that stands in no page
  return new Promise(resolve => {
    const answer = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', answer);
    input.addEventListener('cancel', answer);
    input.click();
  });
}

/** What a browser lets the user choose as a photo; the web service judges the file. */
export const choosePhoto = () => chooseFile('image/jpeg,image/heic,image/heif');

/** A chosen file as an address that an image element can show. */
export function readAsDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(UNKNOWN_TYPE, `data:${file.type}`));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

/** Offers what stands at an address for saving under a name. */
export function saveAddress(address: string, name: string) {
  const link = document.createElement('a');
  Object.assign(link, { href: address, download: name, hidden: true });
  document.body.append(link);
  link.click();
  setTimeout(() => link.remove(), RELEASED_AFTER_MS);
}

export function saveBytes(bytes: BlobPart, name: string, type: string) {
  const address = URL.createObjectURL(new Blob([bytes], { type }));
  saveAddress(address, name);
  setTimeout(() => URL.revokeObjectURL(address), RELEASED_AFTER_MS);
}
