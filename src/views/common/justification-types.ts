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

export function justificationTexts(type: string): JustificationTexts {
  const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
  switch (type) {
    case 'Blank Assembly Serial Number':
      return {
        header: texts.dlg_Justification_HeaderBlankSerialNumber,
        question: texts.JustificationControlLblReasonBlankSerialNumberText,
        disclaimer: texts.JustificationControlDisclaimerBlankSerialNumberText,
      };
    case 'Duplicate Assembly Serial Number':
      return {
        header: texts.dlg_Justification_HeaderDuplicateSerialNumber,
        question: texts.JustificationControlLblReasonDuplicateSerialNumberText,
        disclaimer: texts.JustificationControlDisclaimerDuplicateSerialNumberText,
      };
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
