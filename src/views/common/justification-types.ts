import { LocalizedStrings } from '../../nls/localized-strings';

/** What the dialog says for one type of justification. */
interface JustificationTexts {
  header?: string;
  question?: string;
  disclaimer?: string;
  footnote?: string;
  /** The user may explain the reason, and add files. */
  isExplained?: boolean;
}

/** Legal wording, which stays English in every language. */
const serialNumberTexts = (problem: 'blank' | 'duplicate', submitted: string): JustificationTexts => ({
  header: problem === 'blank' ? 'Blank Assembly Serial Number' : 'Duplicate Assembly Serial Number',
  question: `Why are you entering a ${problem} S/N?`,
  disclaimer: `By submitting this ${submitted}, I acknowledge that this invoice will be reviewed for accuracy by my direct supervisor. I understand serial numbers are required by Orvanta and it is my responsibility to provide accurate serial numbers for all items I assemble.`,
});

export function justificationTexts(type: string): JustificationTexts {
  const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
  switch (type) {
    case 'Blank Assembly Serial Number':
      return serialNumberTexts('blank', 'item with a blank serial number');
    case 'Duplicate Assembly Serial Number':
      return serialNumberTexts('duplicate', 'duplicate serial number');
    case 'Emp Off Schedule':
      return {
        header: texts.dlg_Justification_HeaderEmpOffSchedule,
        question: texts.JustificationControlLblReasonEmpOffScheduleText,
      };
    case "Edit Other Employee's Time":
      return {
        header: texts.dlg_Justification_HeaderText,
        question: texts.JustificationControlLblReasonText,
        disclaimer: texts.JustificationControlDisclaimerText,
        footnote: texts.JustificationControlDisclaimerFooterText,
        isExplained: true,
      };
    case 'Override Scheduled Date':
      return {
        header: texts.dlg_Justification_HeaderScheduleText,
        question: LocalizedStrings.Strings_Assignment.Assignment_JustificationValidationMessage_OverrideScheduledDate,
      };
    case 'Override Auto Schedule':
      return {
        header: texts.dlg_Justification_HeaderOverrideAutoSchedule,
        question: texts.JustificationControlLblReasonText,
        disclaimer: texts.JustificationControlLblExplanationOverrideAutoScheduleText,
        isExplained: true,
      };
    default:
      return {};
  }
}
