import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { icon } from '../common/icon';
import type { QuestionView } from './question-view';

/** The job whose questions begin here. */
function section(question: QuestionView) {
  const { IsIncremental, ProjectJobID, ProjectJobDescription, IncrementalJobDuration } = question.options;
  const job = html`<strong>${ProjectJobID} ${ProjectJobDescription}</strong>`;
  if (!IsIncremental) return html`<div class="job">${job}</div>`;
  const { IncrementalTask_Header, IncrementalTask_SectionHeader } = LocalizedStrings.MobileClient_Views;
  return html`
    <button class="job extra" @click=${question.popup_click}>
      <span class="title">${IncrementalTask_Header}${LocalizedStrings.MobileClient_Literals.Colon} ${icon('help')}</span>
      ${job}
      <span>${format(IncrementalTask_SectionHeader, IncrementalJobDuration)}</span>
    </button>`;
}

const block = (text: unknown, name = '') => (text ? html`<div class=${name}>${text}</div>` : nothing);

export default (question: QuestionView) => {
  const { id, options, sequenceNo, rich, marks, errors } = question;
  return html`
    ${block(rich.header)}
    ${options.IsHeaderSection ? section(question) : nothing}
    <div id="text_${id}" class="text">
      ${sequenceNo}. ${rich.text}
      ${block(rich.instructions, 'instructions')}
      ${marks.map(mark => html`<span class="error">${mark}</span> `)}
    </div>
    <div id="errors_${id}" class="error" ?hidden=${!errors.length}>
      ${errors.map((error, index) => [index ? html`<br>` : nothing, markup(error)])}
    </div>
    <div role="group" class="answer" aria-labelledby="text_${id}" aria-describedby="errors_${id}">
      ${question.drawAnswer()}
    </div>
    ${block(rich.footer)}`;
};
