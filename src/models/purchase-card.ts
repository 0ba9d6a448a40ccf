import type { Input } from '../lib/record';
import { LocalizedStrings } from '../nls/localized-strings';
import { FormatDate, toCurrency } from '../services/format';
import { withoutSecrets } from '../services/log-queue';

export type CardType = 'Product' | 'Supply';

export interface Card {
  /** The full number, for the web service alone: never shown, logged or stored in the clear. */
  Digits: string | null;
  DisplayDigits: string;
  /** Null, "Processing", "Success", "Failed", "Deactivated" or another word of the web service. */
  Status: string | null;
  StatusReason: string | null;
  Balance: number | null;
  /** Already in the form in which dates are shown. */
  ExpirationDate: string | null;
  CardHolderName: string | null;
  /** For display; it locks nothing. */
  Loading: boolean | null;
}
type CardAttributes = { [Name in keyof Card as `${CardType}Card${Name}`]: Card[Name] };

export interface CardActivation extends CardAttributes {
  /** The card that the card operations are about. */
  CurrentCardType: CardType;
  RampCardStatus: 'Processing' | 'Active' | 'Failed' | null;
  RampCardErrorMessage: string | null;
  RampCardDisplayName: string | null;
}

export interface CardStatusRequest {
  CardDigits: string | null;
  CardType: CardType;
}

export interface CardStatusReply extends Pick<Card, 'Status' | 'StatusReason' | 'Balance' | 'CardHolderName'> {
  ExpirationDate?: string | null;
}

export const NO_STATUS = { Status: null, StatusReason: null };
const UNUSED_CARD: Card = {
  ...NO_STATUS,
  Digits: null,
  DisplayDigits: '',
  Balance: null,
  ExpirationDate: null,
  CardHolderName: null,
  Loading: false,
};
const CARD_FIELDS = Object.keys(UNUSED_CARD) as (keyof Card)[];

/** A card's values under the names that the record of both cards has for them. */
export const attributesOf = (type: CardType, card: Partial<Card>): Partial<CardAttributes> =>
  Object.fromEntries(Object.entries(card).map(([name, value]) => [`${type}Card${name}`, value]));

export const cardOf = (type: CardType, attributes: Partial<CardAttributes>) =>
  Object.fromEntries(CARD_FIELDS.map(name => [name, attributes[`${type}Card${name}`]])) as unknown as Card;

export const unusedCards = () => ({
  ...attributesOf('Product', UNUSED_CARD),
  ...attributesOf('Supply', UNUSED_CARD),
  CurrentCardType: 'Product',
  RampCardStatus: null,
  RampCardErrorMessage: null,
});

export const newCard = (digits: string): Card => ({
  ...UNUSED_CARD,
  Digits: digits,
  DisplayDigits: `XXXX XXXX XXXX ${digits.slice(-4)}`,
  Loading: null,
});

/** Nobody waits any more for requests that were under way when the data was stored. */
export function withoutPendingRequests(data: Input<CardActivation>): Input<CardActivation> {
  const cards = (['Product', 'Supply'] as const).map(type =>
    attributesOf(type, { Loading: false, ...(data[`${type}CardStatus`] === 'Processing' && NO_STATUS) }),
  );
  const settled = Object.assign({}, data, ...cards);
  if (data.RampCardStatus !== 'Processing') return settled;
  const RampCardErrorMessage = LocalizedStrings.MobileClient_Views.RampCard_StatusUnknown;
  return { ...settled, RampCardStatus: 'Failed', RampCardErrorMessage };
}

export const outcomeOf = ({ ExpirationDate, ...reply }: CardStatusReply): Partial<Card> => ({
  Loading: false,
  Status: reply.Status,
  StatusReason: reply.StatusReason && withoutSecrets(reply.StatusReason), // shown and stored as it is
  Balance: reply.Balance,
  CardHolderName: reply.CardHolderName,
  ExpirationDate: ExpirationDate ? FormatDate(ExpirationDate) : null,
});

/** What the pages show of a card. */
export function cardInfo(card: Card) {
  const [BalanceDollars, cents] = card.Balance ? toCurrency(card.Balance).split('.') : [];
  return {
    ...card,
    Active: card.Status === 'Success',
    HasDigits: Boolean(card.Digits),
    HasBalance: Boolean(card.Balance),
    BalanceDollars,
    BalanceCents: cents && `.${cents}`,
  };
}
