/** What the records of one kind say: their checks and the words that show their values. */
export const records = {
  Strings_Address: {
    Address_Validate_Address1: 'Please enter Street 1.',
    Address_Validate_City: 'Please enter a City.',
    Address_Validate_Country: 'Please enter a Country.',
    Address_Validate_PostalCode_Required: 'Please enter a Postal Code.',
    Address_Validate_State: 'Please enter a State.',
  },
  Strings_AssemblyItem: {
    AssemblyItem_Validate_KeyRec_ExceedsMaxLength: 'Key Rec cannot exceed {0} characters.',
    AssemblyItem_Validate_PO_ExceedsMaxLength: 'Retailer PO cannot exceed {0} characters.',
    AssemblyItemDetail_Validate_SN_ExceedsMaxLength: 'S/N cannot exceed {0} characters.',
    Validate_AssemblyItems_Expense_KeyRec_PO_Mismatch:
      'All Expense Assembly Items must use the same Key Rec and Retailer PO.',
    Validate_AssemblyItems_General_KeyRec_PO_Mismatch:
      'All General Assembly items within a given Retailer Department must use the same Key Rec and Retailer PO.',
    Validate_AssemblyItems_KeyRec_PO_Missing: 'Key Rec and Retailer PO cannot be blank.',
    Validate_AssemblyItems_KeyRec_Shared: "'{0}' Key Rec can not be the same as the Expense Key Rec.",
    Validate_AssemblyItems_PO_Shared: "'{0}' Retailer PO can not be the same as the Expense Retailer PO.",
    AssemblyItemDetail_Validate_DuplicateSN_Single: 'Duplicate S/N has been detected for S/N {0}',
    AssemblyItemDetail_Validate_DuplicateSN_Multiple: 'Duplicate S/Ns have been detected for S/Ns {0} and {1}',
    Validate_AssemblyItems_KeyRec_Missing: "Key Rec for '{0}' cannot be blank.",
    Validate_AssemblyItems_PO_Missing: "PO for '{0}' cannot be blank.",
    Validate_AssemblyItems_KeyRecAndPOPhoto_Missing: "Key Rec & PO for '{0}' is missing a photo.",
  },
  Strings_Assignment: {
    Assignment_JustificationValidationMessage_OverrideScheduledDate:
      'This assignment requires justification for changing the schedule off the Golden Date.',
    Assignment_AutoSchedule_Text_Completed: 'Scheduled',
    Assignment_AutoSchedule_Text_Overridden: 'Overridden',
    Assignment_AutoSchedule_Text_Pending: 'Pending',
    Assignment_AutoSchedule_Text_None: '(none)',
    DisplayDate_AnyDateText_Mobile: '[Any Date]',
    DisplayTime_ToText: ' to ',
    EvidenceText_Allowed: 'Evidence allowed',
    EvidenceText_CaptureSignature: "capture store manager's signature",
    EvidenceText_Required: 'Evidence required',
    EvidenceText_RequiredAndMissing: 'Required evidence missing',
    DisplayTCCAttributes_Text: '{0}: {1}',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate: 'You cannot complete this work prior to {0}.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved:
      'You cannot complete this work prior to {0}.  Your answers will not be saved.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved_Header: 'Answers Will Not Be Saved',
  },
  Strings_AssignmentAttribute: {
    Validate_ValueStringRequired: 'Attribute value is required.',
  },
  Strings_BreakTime: {
    Validate_Duration: 'Breaks : Duration cannot be more than 12 hours.',
    Validate_msgBreakTimeConflicts: 'Break Time {0} to {1} conflicts with another break time from {2} to {3}.',
  },
  Strings_Contact: {
    Contact_Validate_Name: 'Please enter a name.',
  },
  Strings_Evidence: {
    Validate_Evidence_InvalidFileType: 'Only Images and PDF file types are supported for Evidence',
    Validate_PageNumberGreaterThanZero: 'Page Number must be greater than zero.',
    Validate_PageNumberLessThan255: 'Page Number must be less than 255.',
    Validate_Evidence_HasFile_Message:
      "Saving evidence record(s) failed because one or more record(s) does not have a selected file. You must 'Delete' the record(s) or select an evidence file using the 'Browse' button then click 'OK'.",
    Validate_Evidence_NotValidOrDamagedFile_Message:
      'Selected Image is not a valid one or it is damaged. Please select a valid Image.',
    Validate_Evidence_StatusRequired_Message: 'Evidence Status cannot be blank',
  },
  Strings_ExpenseReimbursementRate: {
    Value_ReimbursementRateBasisPerAssignment: 'Amount per assignment',
    Value_ReimbursementRateBasisPerHour: 'Amount per hour',
  },
  Strings_JobInfo: {
    DisplayPay_unknowncompensationText: 'unknown compensation',
  },
  Strings_JobInstructionsDocument: {
    JobInstructionsDocument_FileNameExt_PhysicalName: 'Job_Overview',
  },
  Strings_JobAttribute: {
    Validate_ValueStringRequired: 'Attribute value is required.',
  },
  Strings_Employee: {
    Statuses_Active_Text: 'Active',
    Statuses_Deceased_Text: 'Deceased',
    Statuses_LeaveOfAbsence_Text: 'Leave of Absence',
    Statuses_PaidSuspension_Text: 'Paid Suspension',
    Statuses_Retired_Text: 'Retired',
    Statuses_Suspended_Text: 'Suspended',
    Statuses_Terminated_Text: 'Terminated',
  },
  Strings_EmployeeAttribute: {
    Validate_ValueStringRequired: 'Attribute value is required.',
  },
  Strings_Survey: {
    Answer_Validate_AnswerBaseQuestionRequired_Mobile: 'This question requires an answer',
    Answer_Validate_NumericAnswerAnswerTextLenFalseCondition_Mobile: 'Your answer must be numeric.',
    Answer_Validate_NumericAnswerAnswerTextLenTrueCondition_Mobile:
      "Your answer must be at least '{0}' and cannot exceed '{1}'.",
    Answer_Validate_PictureAnswerPhotoHasCaptionTextTrueCondition:
      'The photo file must be selected if a caption is added. The photo is not found or is corrupt, please load a valid photo.',
    Answer_Validate_PictureAnswerPhotoHasTagsWithoutPhoto:
      'The photo file must be selected if phototags are added. The photo is not found or is corrupt, please load a valid photo.',
    Answer_Validate_TextAnswerWhiteSpaceText: 'Text answers cannot contain only spaces or line breaks',
    GridAnswer_ValidateGridDynamicUniqueness: 'Rows {0} have the same answer for the first column question.',
    QuestionOptionCollections_MustHaveAtLeastOneOption:
      'Multiple Choice Questions cannot be saved without at least one Question Option.',
    Question_SharedQuestionWarning_MaxCount_IsChildOf: 'This question is the child of over {0} parent questions',
    Question_SharedQuestionWarning_MaxCount_IsParentOf: 'This question is the parent of over {0} child questions',
    Question_SharedQuestionWarning_MaxCount_GridColumnQuestions: 'over {0} grid column questions',
    Question_SharedQuestionWarning_MaxCount_DefaultQuestions: 'over {0} default questions',
    Question_SharedQuestionWarning_MaxCount_JobQuestions: 'over {0} job questions',
    Question_SharedQuestionWarning_MaxCount_ProjectQuestions: 'over {0} project questions',
    Question_SharedQuestionWarning_MaxCount_AnswerCount: 'This question has over {0} answers',
  },
  Strings_Time: {
    DisplayTime_ToText: ' to ',
    Time_Activity_StringFormatTo_MultipleDays_Text: '0 Days',
    Time_Activity_StringFormatTo_MultipleDaysPlus_Text: '0+ Days',
    Time_Activity_StringFormatTo_SingleDay_Text: '1 Day',
    Time_Activity_StringFormatTo_SingleDayPlus_Text: '1+ Day',
    Validate_BreakTimeOutsideTimeframe: 'Break Time {0} to {1} is outside the time period.',
    Validate_CompletedTimeErrorText: 'Completed Time cannot be in the future.',
    Validate_ParitallyCompletedTimeErrorText: 'Work Time cannot be in the future.',
    Validate_ValidBeginDate: 'Please enter a valid Work Date.',
    Validate_ValidBeginTime: 'Please enter a valid Begin Time.',
    Validate_ValidEndTime: 'Please enter a valid End Time.',
  },
  Strings_Travel: {
    Activity_TravelText: 'Travel',
    Validate_DateTooOld: 'Cannot enter travel more than 25 years in the past.',
    Validate_FromAndToAddressNotSameLocation: 'Starting Location and Ending Location cannot both be the same location.',
    Validate_SelectCommuteOverrideReason: 'You must select a Commute Override Reason.',
    Validate_SelectFromAddress: 'Please select a Starting Location.',
    Validate_SelectToAddress: 'Please select an Ending Location.',
  },
  SystemControlStrings: {
    DayOfWeek_Sunday: 'Sunday',
    DayOfWeek_Monday: 'Monday',
    DayOfWeek_Tuesday: 'Tuesday',
    DayOfWeek_Wednesday: 'Wednesday',
    DayOfWeek_Thursday: 'Thursday',
    DayOfWeek_Friday: 'Friday',
    DayOfWeek_Saturday: 'Saturday',
    GeoLocOptInMethod_AdminOptIn: 'On',
    GeoLocOptInMethod_EmployeeOptIn: 'Opt-In',
    GeoLocOptInMethod_None: 'Off',
  },
  Strings_Message: {
    MessageVersion_Validate_BodyRequired: 'The body of the message cannot be blank.',
  },
  Strings_Opportunity: {
    Exception_OpportunityAlreadyAcceptedExceptionText:
      'Sorry, there was a problem Accepting this Opportunity; it may have already been accepted.',
  },
};
