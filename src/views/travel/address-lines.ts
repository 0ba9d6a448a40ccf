import { html } from 'lit-html';
import type { Address } from '../../models/address';

const join = (parts: (string | undefined)[], separator: string) => parts.filter(Boolean).join(separator);

interface Style {
  hidesStreet?: boolean;
  /** Between town and state. */
  comma?: string;
}

/** Under each other: whose address it is, the street, and the town. */
export function addressLines(address: Partial<Address>, { hidesStreet, comma = ', ' }: Style = {}) {
  const { OwnerContactName, Address1, Address2, Address3, City, State, PostalCode } = address;
  const street = hidesStreet ? '' : join([Address1, Address2, Address3], ', ');
  const lines = [OwnerContactName, street, join([join([City, State], comma), PostalCode], ' ')];
  return html`${lines.filter(Boolean).map(line => html`<div>${line}</div>`)}`;
}
