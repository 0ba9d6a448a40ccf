import type { Translation } from '../localized-strings';

export const framework: Translation = {
  'Strings_Mossgrave.Wendlecore.Connect.Silverlight': {
    dlg_ChangePassword_hdrChangePasswordText: 'Changer le mot de passe',
    dlg_ChangePassword_lblConfrimPasswordContent: 'Confirmer le mot de passe',
    dlg_ChangePassword_lblNewPasswordContent: 'Nouveau mot de passe',
    dlg_ChangePassword_lblOldPasswordContent: 'Ancien mot de passe',
    dlg_ChangePassword_msgConfirmPasswordNotBlankText: 'Vous devez confirmer le nouveau mot de passe.',
    dlg_ChangePassword_msgNewAndConfirmPasswordNotMatchText:
      'Le nouveau mot de passe et sa confirmation ne correspondent pas.',
    dlg_ChangePassword_msgNewPasswordNotBlankText: 'Vous devez entrer le nouveau mot de passe.',
    dlg_ChangePassword_msgOldPasswordNotBlankText: "Vous devez entrer l'ancien mot de passe.",
    dlg_Justification_HeaderEmpOffSchedule: 'Justification du travail hors horaire',
    dlg_Justification_HeaderOverrideAutoSchedule: 'Modification de la planification automatique',
    dlg_Justification_HeaderScheduleText: "Justification du changement d'horaire",
    dlg_Justification_HeaderText: 'Demande de correction de la feuille de temps',
    JustificationControl_lblExplanation_Text: 'Explication',
    JustificationControl_lblExplanationOptional_Text: 'Ajoutez des précisions (facultatif)',
    JustificationControl_lblExplanationRequired_Text: 'Ajoutez des précisions (obligatoire)',
    JustificationControlDisclaimerFooterText:
      "¹ Brennholm désigne la société Brennholm qui emploie l'employé, telle qu'elle est nommée sur son bulletin de paie.",
    JustificationControlDisclaimerText:
      "À titre de gestionnaire de cet employé, je confirme que l'employé a demandé cette correction de sa feuille de temps et que les heures de travail et de repas corrigées sont exactes. Je comprends que Brennholm¹ interdit la falsification des relevés de temps et qu'une falsification peut entraîner des mesures disciplinaires pouvant aller jusqu'au congédiement.\r\n\r\nEn appuyant sur OK, je signe cette correction de la feuille de temps par voie électronique.",
    JustificationControlLblExplanationOverrideAutoScheduleText:
      "Nous continuons d'améliorer la planification automatique. Les raisons de vos changements nous aideront à la perfectionner.",
    JustificationControlLblReasonEmpOffScheduleText:
      "Vous devez justifier le choix d'une date de travail autre que la date prévue pour cette affectation.",
    JustificationControlLblReasonText: 'Pourquoi corrigez-vous ces renseignements? ',
    LoginControl_msgAccountLockoutText:
      'Votre compte a été verrouillé après un trop grand nombre de tentatives de connexion non valides.  Veuillez appeler le centre de soutien au 800 555-0117, option 2, pour réinitialiser votre mot de passe.',
    LoginControl_msgADNoMatchingAccount:
      "Aucun compte d'utilisateur ne correspond à votre entrée Active Directory.  Veuillez communiquer avec votre superviseur.",
    LoginControl_msgADPasswordExpiredText:
      'Votre mot de passe Active Directory est expiré.  Veuillez communiquer avec votre superviseur.',
    LoginControl_msgAlreadyLoggedInAsAnother:
      "Un autre compte d'utilisateur est déjà connecté dans ce navigateur.  Appuyez sur OK pour déconnecter immédiatement l'autre compte et continuer, ou sur Annuler pour terminer d'abord votre travail avec l'autre compte.",
    LoginControl_msgAppCredentialsInvalid:
      'Les identifiants du système ne sont pas valides.  Si le problème persiste, veuillez aviser un administrateur du système.',
    LoginControl_msgApplicationIsCurrentlyofflineText:
      "L'application est actuellement hors ligne. Veuillez réessayer plus tard.",
    LoginControl_msgTitleText: "Contrôle d'accès à l'application",
    LoginControl_msgUnableLogText: "Impossible de se connecter avec le nom d'utilisateur et le mot de passe fournis.",
    LoginControl_msgUserAccountInactive:
      "Votre compte d'utilisateur est inactif.<br><b><i>REMARQUE :</i></b> Il sera activé automatiquement dès que vous aurez une activité à l'horaire.<br>Veuillez demander à votre superviseur de vous mettre à l'horaire.",
  },
  'Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight': {
    ComboBoxControl2_NullValueText: '(aucun)',
  },
  'Strings_Mossgrave.Peerlodge.Controls.Silverlight': {
    AddressControl_btnRemove_Content: 'Retirer',
    EAddressControl_btnRemove_Content: 'Retirer',
    PhoneControl__btnRemove_Content: 'Retirer',
    PhoneControl_lblPhone_Content: 'Téléphone',
    AddressControl_btnMap_Content: 'Carte',
    AddressControl_btnRecalculateGeocodes_Content: 'Recalculer les coordonnées',
    AddressControl_lblAddress1_Content: 'Adresse 1',
    AddressControl_lblAddress2_Content: 'Adresse 2',
    AddressControl_lblAddress3_Content: 'Adresse 3',
    AddressControl_lblCarrierRoute_Content: 'Itinéraire de facteur',
    AddressControl_lblCity_Content: 'Ville',
    AddressControl_lblLatitude_Content: 'Latitude',
    AddressControl_lblLongitude_Content: 'Longitude',
    AddressControl_lblName_Content: 'Nom',
    AddressControl_lblPostalCode_Content: 'Code postal',
    AddressControl_lblRegion_Content: 'Région',
    AddressControl_lblState_Content: 'Province ou État',
  },
  DesktopClient_Views: {
    AddressControl_btnPaste_Content: 'Coller',
    AddressReview_btnRecalculateGeocodes_Text: 'Recalculer les coordonnées',
    AddressControl_AlertMessage_Text:
      "L'adresse a changé. Voulez-vous conserver les coordonnées géographiques actuelles?",
    AddressControl_AlertMessage_Title: 'Conserver les coordonnées?',
    AddressControl_lblCountry_Content: 'Pays',
    AddressReview_RecalculateGeocodes_ConfirmationText: 'La demande de recalcul des coordonnées a été envoyée.',
    dlg_OtherPay_Amount_Header_Text: 'Montant',
    dlg_OtherPay_Approved_Header_Text: 'Approuvé',
    dlg_OtherPay_Assignment_Header_Text: 'Affectation',
    dlg_OtherPay_Date_Header_Text: 'Date',
    dlg_OtherPay_Description_Header_Text: 'Description',
    dlg_OtherPay_OtherPayType_Header_Text: 'Type de rémunération',
    dlg_OtherPay_PaidDate_Header_Text: 'Date de paiement',
    dlg_OtherPay_Quantity_Header_Text: 'Quantité',
    dlg_OtherPay_Rate_Header_Text: 'Taux',
    dlg_OtherPay_Title_Text: 'Autre rémunération - {0} - Semaine se terminant le {1}',
    dlg_PersonalProfile_lblDepartmentContent: 'N° de service :',
    dlg_StoreJob_StoreCombo_StreetAddresshdr_Text: 'Adresse',
    dlg_StoreJob_StoreCombo_TDLinxIDhdr_Text: 'N° TDLinx',
    InvalidLocationView_Text:
      "Nous n'avons pas pu traiter votre demande. <a href='#home'>Cliquez ici</a> pour aller à votre page d'accueil, ou utilisez le bouton Précédent de votre navigateur pour revenir à la page précédente.",
    InvalidLocationView_Title: 'Adresse URL non valide',
    Justification_PlaceHolder_Text: 'Choisir un motif',
    Opportunity_Exception_HeaderText: 'Offre',
    OpportunityAccept_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      "Désolé, cette offre n'a pas pu être acceptée; elle a peut-être déjà été acceptée ou refusée.",
    OpportunityDecline_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      "Désolé, cette offre n'a pas pu être refusée; elle a peut-être déjà été acceptée ou refusée.",
    RescheduleDialog_AlertMessage_Text: 'Erreur lors de la replanification',
  },
  'Strings_Mossgrave.Wendlecore.Options.Silverlight': {
    Comparator_Exact_Text: 'Exact',
    Comparator_All_Text: 'Tous',
    Comparator_Between_Text: 'Entre',
    Comparator_Contains_Text: 'Contient',
    Comparator_GreaterThan_Text: 'Supérieur à',
    Comparator_LessThan_Text: 'Inférieur à',
    Comparator_None_Text: 'Aucun',
    Comparator_StartsWith_Text: 'Commence par',
  },
  DesktopClient_GridColumns: {
    Job_ShowCardBalanceInZarelMobile_ColumnHeader: 'Afficher le solde de la carte dans Zarel Mobile',
    Job_CardLoadforSupply_ColumnHeader: 'Montant versé sur la carte de fournitures',
    Job_CardLoadforPurchase_ColumnHeader: "Montant versé sur la carte d'achat",
  },
};
