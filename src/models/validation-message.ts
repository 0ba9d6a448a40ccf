import type { Key } from '../lib/record-store';

export type Piece = 'visit' | 'answers' | 'order' | 'signature' | 'evidence' | 'punch' | 'photo';

/** One finding about a record: an error stops its save, a warning asks, a requirement wants a justification. */
export interface ValidationMessage {
  IsError: boolean;
  IsWarning: boolean;
  Message: string;
  /** The area of a check made on the device. */
  type?:
    | 'AdminTimes'
    | 'AssemblyItem'
    | 'Attribute'
    | 'BreakTimes'
    | 'CardActivation'
    | 'CardManagement'
    | 'ContactAddress'
    | 'Employee'
    | 'Evidence'
    | 'Overlap'
    | 'QAndA'
    | 'Signature'
    | 'Time'
    | 'TimeOff'
    | 'Travel'
    | 'UnansweredRequiredQuestion'
    | 'ValidationChangePassword';
  /** The record or line concerned. */
  PK?: Key;
  /** The assignment concerned, or the line that caused the finding. */
  SourcePK?: Key;
  IsJustificationRequirement?: boolean;
  /** Raised on the device, not by the web service. */
  IsLocalJustificationRequirement?: boolean;
  /** Tells of an upload from offline work that the next way online tries again by itself. */
  IsTriedAgain?: boolean;
  /** What of the offline work it is about. */
  Piece?: Piece;
  /** Local paths of files, or the identity of a punch. */
  Items?: string[];
  JustificationType?: string;
}

export const errorMessage = (type: ValidationMessage['type'], Message: string): ValidationMessage => ({
  IsError: true,
  IsWarning: false,
  type,
  Message,
});

export const warningMessage = (type: ValidationMessage['type'], Message: string): ValidationMessage => ({
  IsError: false,
  IsWarning: true,
  type,
  Message,
});

/** The errors whose condition holds, in the order given. */
export const foundErrors = (type: ValidationMessage['type'], findings: [isFound: unknown, text: string][]) =>
  findings.filter(([isFound]) => isFound).map(([, text]) => errorMessage(type, text));
