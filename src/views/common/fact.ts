import { html } from 'lit-html';
import './fact.css';

/** A name and its value in a description list; the value begins beside the name's last line, where its colon stands. */
export const fact = (name: unknown, value: unknown) =>
  html`<div class="named-value"><dt>${name}</dt><dd>${value}</dd></div>`;
