import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { EmailSchedulePage } from './email-schedule';

export default (page: EmailSchedulePage) => {
  const { MobileClient_Literals: words, MobileClient_Views: texts } = LocalizedStrings;
  return html`
    <main>
      <section class="card padded">
        <h2>${texts.Email_Schedule_Header}</h2>
        <label class="check">
          <input type="checkbox" .checked=${page.includecurrentweek === 1} @change=${page.toggleWeek}>
          ${texts.Include_CurrentWeek_Checkbox}
        </label>
        <p role="status">${page.period}</p>
      </section>
    </main>
    <footer class="actions"><button class="main" @click=${page.btnOK_click}>${words.OK}</button></footer>`;
};
