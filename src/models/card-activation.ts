import { DataRecord } from '../lib/record';
import type { SJAModel } from './assignment';

export type CardType = 'Product' | 'Supply';

interface Card {
  Digits: string | null;
  DisplayDigits: string;
  Status: string | null;
  StatusReason: string | null;
  Balance: number | null;
  /** Already in the form in which dates are shown. */
  ExpirationDate: string | null;
  CardHolderName: string | null;
  Loading: boolean | null;
}
type CardAttributes = {
  [Name in keyof Card as `${CardType}Card${Name}`]: Card[Name];
};

export interface CardActivation extends CardAttributes {
  CurrentCardType: CardType;
  RampCardStatus: 'Processing' | 'Active' | 'Failed' | null;
  RampCardErrorMessage: string | null;
  RampCardDisplayName: string | null;
}

/** The purchase cards of one assignment. */
export class CardActivationModel extends DataRecord<CardActivation> {
  /** The assignment that holds the cards; it names itself. */
  declare sjaModel: SJAModel;
}
