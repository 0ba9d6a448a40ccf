import type { Translation } from '../localized-strings';

export const records: Translation = {
  Strings_Address: {
    Address_Validate_Address1: 'Veuillez entrer la rue 1.',
    Address_Validate_City: 'Veuillez entrer une ville.',
    Address_Validate_Country: 'Veuillez entrer un pays.',
    Address_Validate_PostalCode_Required: 'Veuillez entrer un code postal.',
    Address_Validate_State: 'Veuillez entrer une province ou un État.',
  },
  Strings_AssemblyItem: {
    Validate_AssemblyItems_KeyRecAndPOPhoto_Missing: "Il manque la photo du Key Rec et du bon de commande de '{0}'.",
    AssemblyItem_Validate_KeyRec_ExceedsMaxLength: 'Le Key Rec ne peut pas dépasser {0} caractères.',
    AssemblyItem_Validate_PO_ExceedsMaxLength: 'Le bon de commande du détaillant ne peut pas dépasser {0} caractères.',
    AssemblyItemDetail_Validate_SN_ExceedsMaxLength: 'Le numéro de série ne peut pas dépasser {0} caractères.',
    Validate_AssemblyItems_Expense_KeyRec_PO_Mismatch:
      "Tous les articles d'assemblage de type dépense doivent avoir le même Key Rec et le même bon de commande du détaillant.",
    Validate_AssemblyItems_General_KeyRec_PO_Mismatch:
      "Tous les articles d'assemblage généraux d'un même rayon du détaillant doivent avoir le même Key Rec et le même bon de commande du détaillant.",
    Validate_AssemblyItems_KeyRec_PO_Missing: 'Le Key Rec et le bon de commande du détaillant sont obligatoires.',
    Validate_AssemblyItems_KeyRec_Shared: "Le Key Rec de '{0}' ne peut pas être le même que celui des dépenses.",
    Validate_AssemblyItems_PO_Shared:
      "Le bon de commande du détaillant de '{0}' ne peut pas être le même que celui des dépenses.",
    AssemblyItemDetail_Validate_DuplicateSN_Single: 'Numéro de série en double à la position {0}',
    AssemblyItemDetail_Validate_DuplicateSN_Multiple: 'Numéros de série en double aux positions {0} et {1}',
    Validate_AssemblyItems_KeyRec_Missing: "Le Key Rec de '{0}' est obligatoire.",
    Validate_AssemblyItems_PO_Missing: "Le bon de commande de '{0}' est obligatoire.",
  },
  Strings_Assignment: {
    Assignment_AutoSchedule_Text_Completed: "À l'horaire",
    Assignment_AutoSchedule_Text_Overridden: 'Modifiée',
    Assignment_AutoSchedule_Text_Pending: 'En attente',
    Assignment_AutoSchedule_Text_None: '(aucune)',
    Assignment_JustificationValidationMessage_OverrideScheduledDate:
      'Vous devez justifier le déplacement de cette affectation hors de la date cible.',
    DisplayDate_AnyDateText_Mobile: "[N'importe quelle date]",
    DisplayTime_ToText: ' à ',
    EvidenceText_Allowed: 'Preuve permise',
    EvidenceText_CaptureSignature: 'obtenir la signature du gérant du magasin',
    EvidenceText_Required: 'Preuve requise',
    EvidenceText_RequiredAndMissing: 'Preuve requise manquante',
    DisplayTCCAttributes_Text: '{0} : {1}',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate: 'Vous ne pouvez pas terminer ce travail avant le {0}.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved:
      'Vous ne pouvez pas terminer ce travail avant le {0}.  Vos réponses ne seront pas sauvegardées.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved_Header: 'Réponses non sauvegardées',
  },
  Strings_BreakTime: {
    Validate_Duration: 'Pauses : la durée ne peut pas dépasser 12 heures.',
    Validate_msgBreakTimeConflicts: 'La pause de {0} à {1} chevauche une autre pause, de {2} à {3}.',
  },
  Strings_Contact: {
    Contact_Validate_Name: 'Veuillez entrer un nom.',
  },
  Strings_Evidence: {
    Validate_Evidence_InvalidFileType: 'Seuls les images et les fichiers PDF sont acceptés comme preuves',
    Validate_PageNumberGreaterThanZero: 'Le numéro de page doit être supérieur à zéro.',
    Validate_PageNumberLessThan255: 'Le numéro de page doit être inférieur à 255.',
    Validate_Evidence_HasFile_Message:
      "Les preuves n'ont pas été sauvegardées, car il manque un fichier pour au moins une d'entre elles. Appuyez sur 'Supprimer' pour la retirer, ou choisissez un fichier avec le bouton 'Parcourir', puis appuyez sur 'OK'.",
    Validate_Evidence_NotValidOrDamagedFile_Message:
      "L'image choisie n'est pas valide ou est endommagée. Veuillez choisir une image valide.",
    Validate_Evidence_StatusRequired_Message: 'Le statut de la preuve est obligatoire',
  },
  Strings_ExpenseReimbursementRate: {
    Value_ReimbursementRateBasisPerAssignment: 'Montant par affectation',
    Value_ReimbursementRateBasisPerHour: 'Montant par heure',
  },
  Strings_JobInfo: {
    DisplayPay_unknowncompensationText: 'rémunération inconnue',
  },
  Strings_JobInstructionsDocument: {
    JobInstructionsDocument_FileNameExt_PhysicalName: 'Apercu_du_travail',
  },
  Strings_Survey: {
    QuestionOptionCollections_MustHaveAtLeastOneOption:
      'Une question à choix multiples doit avoir au moins un choix de réponse pour être sauvegardée.',
    Question_SharedQuestionWarning_MaxCount_IsChildOf: 'Cette question dépend de plus de {0} questions principales',
    Question_SharedQuestionWarning_MaxCount_IsParentOf: 'Plus de {0} questions dépendent de cette question',
    Question_SharedQuestionWarning_MaxCount_GridColumnQuestions: 'plus de {0} questions de colonne de grille',
    Question_SharedQuestionWarning_MaxCount_DefaultQuestions: 'plus de {0} questions par défaut',
    Question_SharedQuestionWarning_MaxCount_JobQuestions: 'plus de {0} questions de travail',
    Question_SharedQuestionWarning_MaxCount_ProjectQuestions: 'plus de {0} questions de projet',
    Question_SharedQuestionWarning_MaxCount_AnswerCount: 'Cette question a plus de {0} réponses',
    Answer_Validate_AnswerBaseQuestionRequired_Mobile: 'Cette question exige une réponse',
    Answer_Validate_NumericAnswerAnswerTextLenFalseCondition_Mobile: 'Votre réponse doit être un nombre.',
    Answer_Validate_NumericAnswerAnswerTextLenTrueCondition_Mobile:
      "Votre réponse doit être d'au moins '{0}' et ne peut pas dépasser '{1}'.",
    Answer_Validate_PictureAnswerPhotoHasCaptionTextTrueCondition:
      'Vous devez choisir une photo pour ajouter une légende. La photo est introuvable ou endommagée; veuillez charger une photo valide.',
    Answer_Validate_PictureAnswerPhotoHasTagsWithoutPhoto:
      'Vous devez choisir une photo pour ajouter des étiquettes. La photo est introuvable ou endommagée; veuillez charger une photo valide.',
    Answer_Validate_TextAnswerWhiteSpaceText:
      'Une réponse ne peut pas contenir seulement des espaces ou des sauts de ligne',
    GridAnswer_ValidateGridDynamicUniqueness:
      'Les rangées {0} ont la même réponse à la question de la première colonne.',
  },
  Strings_Time: {
    DisplayTime_ToText: ' à ',
    Time_Activity_StringFormatTo_MultipleDays_Text: '0 jours',
    Time_Activity_StringFormatTo_MultipleDaysPlus_Text: '0+ jours',
    Time_Activity_StringFormatTo_SingleDay_Text: '1 jour',
    Time_Activity_StringFormatTo_SingleDayPlus_Text: '1+ jour',
    Validate_BreakTimeOutsideTimeframe: 'La pause de {0} à {1} est en dehors de la période de travail.',
    Validate_CompletedTimeErrorText: "L'heure de fin du travail terminé ne peut pas être dans le futur.",
    Validate_ParitallyCompletedTimeErrorText: 'Le temps de travail ne peut pas être dans le futur.',
    Validate_ValidBeginDate: 'Veuillez entrer une date de travail valide.',
    Validate_ValidBeginTime: 'Veuillez entrer une heure de début valide.',
    Validate_ValidEndTime: 'Veuillez entrer une heure de fin valide.',
  },
  Strings_Travel: {
    Activity_TravelText: 'Déplacement',
    Validate_DateTooOld: 'Vous ne pouvez pas entrer un déplacement qui date de plus de 25 ans.',
    Validate_FromAndToAddressNotSameLocation: "Le lieu de départ et le lieu d'arrivée doivent être différents.",
    Validate_SelectCommuteOverrideReason: "Vous devez choisir un motif d'exception au trajet domicile-travail.",
    Validate_SelectFromAddress: 'Veuillez choisir un lieu de départ.',
    Validate_SelectToAddress: "Veuillez choisir un lieu d'arrivée.",
  },
  SystemControlStrings: {
    DayOfWeek_Sunday: 'Dimanche',
    DayOfWeek_Monday: 'Lundi',
    DayOfWeek_Tuesday: 'Mardi',
    DayOfWeek_Wednesday: 'Mercredi',
    DayOfWeek_Thursday: 'Jeudi',
    DayOfWeek_Friday: 'Vendredi',
    DayOfWeek_Saturday: 'Samedi',
    GeoLocOptInMethod_AdminOptIn: 'Activé',
    GeoLocOptInMethod_EmployeeOptIn: 'Avec consentement',
    GeoLocOptInMethod_None: 'Désactivé',
  },
  Strings_Opportunity: {
    Exception_OpportunityAlreadyAcceptedExceptionText:
      "Désolé, cette offre n'a pas pu être acceptée; elle l'a peut-être déjà été.",
  },
  Strings_AssignmentAttribute: {
    Validate_ValueStringRequired: "La valeur de l'attribut est obligatoire.",
  },
  Strings_JobAttribute: {
    Validate_ValueStringRequired: "La valeur de l'attribut est obligatoire.",
  },
  Strings_EmployeeAttribute: {
    Validate_ValueStringRequired: "La valeur de l'attribut est obligatoire.",
  },
  Strings_Employee: {
    Statuses_Active_Text: 'Actif',
    Statuses_Deceased_Text: 'Décédé',
    Statuses_LeaveOfAbsence_Text: 'En congé',
    Statuses_PaidSuspension_Text: 'Suspendu avec salaire',
    Statuses_Retired_Text: 'Retraité',
    Statuses_Suspended_Text: 'Suspendu',
    Statuses_Terminated_Text: "Fin d'emploi",
  },
  Strings_Message: {
    MessageVersion_Validate_BodyRequired: 'Le texte du message est obligatoire.',
  },
};
