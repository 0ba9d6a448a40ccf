/** Texts of login, passwords, justifications and addresses, and those shared with the desktop client. */
export const framework = {
  'Strings_Mossgrave.Wendlecore.Connect.Silverlight': {
    dlg_ChangePassword_hdrChangePasswordText: 'Change Password',
    dlg_ChangePassword_lblConfrimPasswordContent: 'Confirm Password',
    dlg_ChangePassword_lblNewPasswordContent: 'New Password',
    dlg_ChangePassword_lblOldPasswordContent: 'Old Password',
    dlg_ChangePassword_msgConfirmPasswordNotBlankText: 'Confirm Password can not be blank.',
    dlg_ChangePassword_msgNewAndConfirmPasswordNotMatchText: 'New Password and Confirm Password does not match.',
    dlg_ChangePassword_msgNewPasswordNotBlankText: 'New Password can not be blank.',
    dlg_ChangePassword_msgOldPasswordNotBlankText: 'Old Password can not be blank.',
    dlg_Justification_HeaderEmpOffSchedule: 'Off Schedule Completion Justification',
    dlg_Justification_HeaderOverrideAutoSchedule: 'Auto Scheduling Override',
    dlg_Justification_HeaderScheduleText: 'Schedule Override Justification',
    dlg_Justification_HeaderText: 'Timecard Correction Request',
    JustificationControl_lblExplanation_Text: 'Explanation',
    JustificationControl_lblExplanationOptional_Text: 'Add additional information (optional)',
    JustificationControl_lblExplanationRequired_Text: 'Add additional information (required)',
    JustificationControlDisclaimerFooterText:
      "¹ Brennholm means the Brennholm company that employs the employee, as named on the employee's pay statement.",
    JustificationControlDisclaimerText:
      'As the manager of this employee, I confirm that the employee asked for this timecard correction and that the corrected work and meal times are accurate. I understand that Brennholm¹ does not allow time records to be falsified, and that doing so can lead to discipline up to and including termination of employment.\r\n\r\nBy pressing OK, I sign this timecard correction electronically.',
    JustificationControlLblExplanationOverrideAutoScheduleText:
      'As we continue to improve the Auto Scheduling process, the information provided about why you chose to make changes will help us refine the scheduling logic.',
    JustificationControlLblReasonEmpOffScheduleText:
      'This assignment requires justification for choosing a work date off of the Scheduled Date.',
    JustificationControlLblReasonText: 'Why are you correcting this information? ',
    LoginControl_ADPasswordExpired_URLRedirect: 'https://password.brennholm.example/change.cgi?posturl={0}',
    LoginControl_msgAccountLockoutText:
      'Your account has been locked out after too many invalid login attempts.  Please call the Support Center at 800-555-0117, option 2, to reset your password.',
    LoginControl_msgADNoMatchingAccount:
      'Your Active Directory entry does not have a matching user account.  Please contact your supervisor.',
    LoginControl_msgADPasswordExpiredText:
      'Your Active Directory password has expired.  Please contact your supervisor.',
    LoginControl_msgAlreadyLoggedInAsAnother:
      'A different user account is already logged in with this browser instance.  Click OK to immediately logout the other account so you can continue this login, or click Cancel to wait so you can finish work on the other account first.',
    LoginControl_msgAppCredentialsInvalid:
      'The system level credentials are not valid.  If this persists, please notify a system administrator.',
    LoginControl_msgApplicationIsCurrentlyofflineText: 'The application is currently offline, please try back later.',
    LoginControl_msgTitleText: 'Application Access Control',
    LoginControl_msgUnableLogText: 'Unable to log in with the supplied user name and password.',
    LoginControl_msgUserAccountInactive:
      'Your user account is inactive.<br><b><i>NOTE:</i></b> Being scheduled for any activity will automatically activate your account.<br>Please contact your supervisor to get scheduled.',
  },
  'Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight': {
    ComboBoxControl2_NullValueText: '(none)',
  },
  'Strings_Mossgrave.Peerlodge.Controls.Silverlight': {
    AddressControl_btnMap_Content: 'Map',
    AddressControl_btnRecalculateGeocodes_Content: 'Recalculate Geocodes',
    AddressControl_lblAddress1_Content: 'Address 1',
    AddressControl_lblAddress2_Content: 'Address 2',
    AddressControl_lblAddress3_Content: 'Address 3',
    AddressControl_lblCarrierRoute_Content: 'Carrier Route',
    AddressControl_lblCity_Content: 'City',
    AddressControl_lblLatitude_Content: 'Latitude',
    AddressControl_lblLongitude_Content: 'Longitude',
    AddressControl_lblName_Content: 'Name',
    AddressControl_lblPostalCode_Content: 'Postal Code',
    AddressControl_lblRegion_Content: 'Region',
    AddressControl_lblState_Content: 'State',
    AddressControl_btnRemove_Content: 'Remove',
    EAddressControl_btnRemove_Content: 'Remove',
    PhoneControl__btnRemove_Content: 'Remove',
    PhoneControl_lblPhone_Content: 'Phone',
  },
  DesktopClient_Views: {
    AddressControl_btnPaste_Content: 'Paste',
    AddressControl_AlertMessage_Text: 'Do you want to the keep the existing geo coordinates?',
    AddressControl_AlertMessage_Title: 'GeoCode changes?',
    AddressControl_lblCountry_Content: 'Country',
    AddressReview_btnRecalculateGeocodes_Text: 'Recalculate Geocodes',
    AddressReview_RecalculateGeocodes_ConfirmationText: 'A request to recalculate geocodes has been submitted.',
    dlg_OtherPay_Amount_Header_Text: 'Amount',
    dlg_OtherPay_Approved_Header_Text: 'Approved',
    dlg_OtherPay_Assignment_Header_Text: 'Assignment',
    dlg_OtherPay_Date_Header_Text: 'Date',
    dlg_OtherPay_Description_Header_Text: 'Description',
    dlg_OtherPay_OtherPayType_Header_Text: 'Other Pay Type',
    dlg_OtherPay_PaidDate_Header_Text: 'Paid Date',
    dlg_OtherPay_Quantity_Header_Text: 'Quantity',
    dlg_OtherPay_Rate_Header_Text: 'Rate',
    dlg_OtherPay_Title_Text: 'Other Pay - {0} - Week Ending {1}',
    dlg_PersonalProfile_lblDepartmentContent: 'Dept ID:',
    dlg_StoreJob_StoreCombo_StreetAddresshdr_Text: 'Street Address',
    dlg_StoreJob_StoreCombo_TDLinxIDhdr_Text: 'TDLinx ID',
    InvalidLocationView_Text:
      "We were unable to process your request. <a href='#home'>Click here</a> to be taken to your homepage or try clicking your browser’s back button to go back to the previous page.",
    InvalidLocationView_Title: 'Invalid URL',
    Justification_PlaceHolder_Text: 'Select Justification Reason',
    Opportunity_Exception_HeaderText: 'Opportunity',
    OpportunityAccept_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      'Sorry, there was a problem Accepting this Opportunity; it may have already been accepted or declined.',
    OpportunityDecline_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      'Sorry, there was a problem Declining this Opportunity; it may have already been accepted or declined.',
    RescheduleDialog_AlertMessage_Text: 'Error in Reschedule',
  },
  'Strings_Mossgrave.Wendlecore.Options.Silverlight': {
    Comparator_All_Text: 'All',
    Comparator_Between_Text: 'Between',
    Comparator_Contains_Text: 'Contains',
    Comparator_Exact_Text: 'Exact',
    Comparator_GreaterThan_Text: 'Greater Than',
    Comparator_LessThan_Text: 'Less Than',
    Comparator_None_Text: 'None',
    Comparator_StartsWith_Text: 'Starts With',
  },
  DesktopClient_GridColumns: {
    Job_ShowCardBalanceInZarelMobile_ColumnHeader: 'Show Card Balance in Zarel Mobile',
    Job_CardLoadforSupply_ColumnHeader: 'Card Load for Supply',
    Job_CardLoadforPurchase_ColumnHeader: 'Card Load for Purchase',
  },
};
