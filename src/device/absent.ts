/** What every operation answers where its service does not exist; pages then do not offer it. */
export function absent(service: string) {
  return Object.assign(new Error(`${service} needs the installed application.`), { code: 'absent' });
}
