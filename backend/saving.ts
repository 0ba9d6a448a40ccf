import type { LocalTime } from './local-time.ts';

export type JustificationType =
  | "Edit Other Employee's Time"
  | 'Override Scheduled Date'
  | 'Emp Off Schedule'
  | 'Override Auto Schedule'
  | 'Blank Assembly Serial Number'
  | 'Duplicate Assembly Serial Number';

export interface ValidationMessage {
  IsError: boolean;
  IsWarning: boolean;
  Message: string;
  PK?: number | string;
  SourcePK?: number;
  IsJustificationRequirement?: boolean;
  JustificationType?: JustificationType;
}

export interface Justification {
  JustificationType: JustificationType;
  TeamNo?: number;
  ParentTimeNo?: number | null;
  JustificationReasonNo: number;
  Explanation: string;
  JustificationEvidences?: { DateEntered: LocalTime; EnteredBy: string; FileName: string; Blob: string }[];
}

export interface SaveRequest {
  IgnoreWarnings?: boolean;
  Justifications?: Justification[];
}

type About = Pick<ValidationMessage, 'PK' | 'SourcePK'>;

export const error = (Message: string, about?: About): ValidationMessage => ({
  IsError: true,
  IsWarning: false,
  Message,
  ...about,
});

export const warning = (Message: string, about?: About): ValidationMessage => ({
  IsError: false,
  IsWarning: true,
  Message,
  ...about,
});

export const needsJustification = (
  JustificationType: JustificationType,
  Message: string,
  about?: About,
): ValidationMessage => ({
  IsError: false,
  IsWarning: false,
  IsJustificationRequirement: true,
  JustificationType,
  Message,
  ...about,
});

export const saved = <More extends object>(more?: More) => ({ SaveSucceeded: true, ValidationMessages: [], ...more });

export const refused = <More extends object>(ValidationMessages: ValidationMessage[], more?: More) => ({
  SaveSucceeded: false,
  ValidationMessages,
  ...more,
});

/** Errors always stand; the user may confirm a warning and give the justification that was asked for. */
export function openMessages(request: SaveRequest, messages: ValidationMessage[]): ValidationMessage[] {
  const given = new Set(request.Justifications?.map(({ JustificationType }) => JustificationType));
  return messages.filter(message => {
    if (message.IsJustificationRequirement) return !given.has(message.JustificationType as JustificationType);
    return message.IsError || !request.IgnoreWarnings;
  });
}

/** Stores only what nothing speaks against; what `store` returns is merged into the client's record. */
export function save(request: SaveRequest, messages: ValidationMessage[], store: () => object | undefined) {
  const open = openMessages(request, messages);
  return open.length ? refused(open) : saved(store() ?? {});
}

/** A copy without the members that only mean something on the device, at any depth. */
export function withoutMembers<Value>(sent: Value, names: string[]): Value {
  return JSON.parse(JSON.stringify(sent, (name, value) => (names.includes(name) ? undefined : value)));
}
