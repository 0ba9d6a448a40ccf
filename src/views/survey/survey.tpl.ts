import { html, nothing } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { btnDoneClicked } from './done';
import { saveAnswers } from './draft';
import { countAnswers, moveToFirstUnanswered, openDocumentsDialog } from './more-menu';
import type { SurveyView } from './survey';
import { btnUnlockSurvey_click } from './unlock';

/** Why nothing can be edited. */
function notice(page: SurveyView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { EditorInfo } = page.options;
  if (page.isEditedByOther) {
    const unlock = html`
      <button id="btnUnlockSurvey" aria-label=${texts.SurveyView_ConfirmUnlockSurveyPromptHeader}
        @click=${() => btnUnlockSurvey_click(page)}>${icon('lock')}</button>`;
    return html`
      <section class="card padded lock">
        <p class="error">${EditorInfo} ${page.mayUnlock ? texts.SurveyView_UnlockEditorInfoText : nothing}</p>
        ${page.mayUnlock ? unlock : nothing}
      </section>`;
  }
  return page.isLocked ? html`<p class="card padded error">${texts.SurveyView_QALockedInfoText}</p>` : nothing;
}

interface Entry {
  text: string;
  isOff: boolean;
  run(): unknown;
}

const entry = ({ text, isOff, run }: Entry) => html`
  <li>
    <button class="row" ?disabled=${isOff} popovertarget="surveyMoreMenu" popovertargetaction="hide" @click=${run}>${text}</button>
  </li>`;

function more(page: SurveyView) {
  const { done, all, hasOpen, hasRequired } = countAnswers(page);
  const documents = page.model.get('DocumentCount') || 0;
  const texts = LocalizedStrings.MobileClient_Views;
  const jump = (text: string, isOff: boolean, isRequired: boolean) =>
    entry({ text, isOff, run: () => moveToFirstUnanswered(page, isRequired) });
  return html`
    <button id="btnMore" class="plain" aria-label="${done} / ${all} ${LocalizedStrings.MobileClient_Literals.Options}" popovertarget="surveyMoreMenu">
      <span class=${hasRequired ? 'error' : 'soft'}>${done} / ${all}</span>${icon('more')}
    </button>
    <ul id="surveyMoreMenu" class="card rows" popover>
      ${jump(texts.SurveyView_FirstUnanswered, !hasOpen, false)}
      ${jump(texts.SurveyView_FirstUnansweredRequired, !hasRequired, true)}
      ${entry({ text: `${texts.CallReportView_DocumentsHeader} (${documents})`, isOff: documents === 0, run: () => openDocumentsDialog(page) })}
    </ul>`;
}

function editing(page: SurveyView) {
  const draft = timeTexts().dlg_CallReport_btnSaveQAContent;
  const saveDraft = html`
    <button id="btnSaveQandA" ?disabled=${!page.surveyChangesPending()} @click=${() => saveAnswers(page)}>${draft}</button>`;
  return html`
    ${page.saveOnlyAnswersAllowed ? saveDraft : nothing}
    <button id="btnDone" class="main" @click=${() => btnDoneClicked(page)}>${LocalizedStrings.MobileClient_Literals.Done}</button>
    ${more(page)}`;
}

const reading = () => html`
  <button class="back">${LocalizedStrings.MobileClient_Literals.Cancel}</button>`;

export default (page: SurveyView) => html`
  ${page.validation.el}
  <main class="survey">
    ${notice(page)}
    ${page.hasQuestions ? nothing : html`<p class="notice">${LocalizedStrings.MobileClient_Views.SurveyView_NoQuestions}</p>`}
    ${page.listViews.map(list => list.el)}
  </main>
  <footer class="actions">${page.disabled ? reading() : editing(page)}</footer>`;
