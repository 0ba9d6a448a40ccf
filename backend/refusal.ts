/** Thrown by a handler to answer with a failure status; a 403 tells its reason to the user. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    reason = '',
  ) {
    super(reason);
  }
}
