/** Removes what offline work leaves behind once all of it is with the web service; failures stop nothing. */
export async function clearOfflineData(): Promise<void> {
  throw new Error('Offline work is not there yet.');
}
