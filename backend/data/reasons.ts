import type { JustificationType } from '../saving.ts';

/** Why work is skipped, an offer declined or an extra task left out. */
export interface StatusReason {
  PK: number;
  Description: string;
  RequiresExplanation: boolean;
  ProvisionalOffer: boolean;
  isForTasks: boolean;
}

const reason = (PK: number, Description: string, more?: Partial<StatusReason>): StatusReason => ({
  PK,
  Description,
  RequiresExplanation: false,
  ProvisionalOffer: false,
  isForTasks: false,
  ...more,
});

export const statusReasons = [
  reason(401, 'Store closed'),
  reason(402, 'Product not delivered'),
  reason(403, 'Refused by the store manager', { RequiresExplanation: true }),
  reason(404, 'I have no time on that day', { ProvisionalOffer: true }),
  reason(405, 'Too far away', { ProvisionalOffer: true }),
  reason(406, 'Other', { ProvisionalOffer: true, RequiresExplanation: true }),
  reason(451, 'Product not in this store', { isForTasks: true }),
  reason(452, 'No time left', { isForTasks: true }),
  reason(453, 'Other', { isForTasks: true, RequiresExplanation: true }),
];

export interface JustificationReason {
  JustificationReasonNo: number;
  JustificationType: JustificationType;
  Description: string;
  Active: boolean;
  RequiresExplanation: boolean;
}

const TEXTS: Record<JustificationType, string[]> = {
  "Edit Other Employee's Time": ['Employee asked me to', 'Correction after a talk', 'Other'],
  'Override Scheduled Date': ['Agreed with the store', 'No free day left', 'Other'],
  'Emp Off Schedule': ['Store asked for another day', 'Caught up after illness', 'Other'],
  'Override Auto Schedule': ['Closer to my other stores', 'Other'],
  'Blank Assembly Serial Number': ['Plate is missing', 'Number cannot be read', 'Other'],
  'Duplicate Assembly Serial Number': ['Printed twice by the maker', 'Typed wrongly before', 'Other'],
};

/** The last reason of each type is free, and the one before it no longer offered for duplicate numbers. */
export const justificationReasons = Object.entries(TEXTS).flatMap(([type, texts], group) =>
  texts.map((Description, index): JustificationReason => {
    const JustificationType = type as JustificationType;
    return {
      JustificationReasonNo: 500 + group * 10 + index,
      JustificationType,
      Description,
      Active: !(JustificationType === 'Duplicate Assembly Serial Number' && index === 1),
      RequiresExplanation: Description === 'Other',
    };
  }),
);
