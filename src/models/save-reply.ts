import type { ValidationMessage } from './validation-message';

/** What the web service answers to every save. */
export interface SaveReply {
  SaveSucceeded?: boolean;
  ValidationMessages?: ValidationMessage[] | null;
}

/** A save refused without a reason that the user could act on. */
export const isRefused = ({ SaveSucceeded, ValidationMessages }: SaveReply) =>
  SaveSucceeded === false && !ValidationMessages?.length;
