/** Thrown by a handler to answer with a failure status; a 403 tells its reason to the user. */
export class Refusal extends Error {
  readonly status: number;

  constructor(status: number, reason = '') {
    super(reason);
    this.status = status;
  }
}
