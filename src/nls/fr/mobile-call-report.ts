import type { Translation } from '../localized-strings';

export const mobileCallReport: Translation['MobileClient_Views'] = {
  // Call report page, admin time, signatures, evidence and purchase cards
  CallReportView_NotDownloaded_Header: "Rapport d'intervention hors ligne introuvable",
  CallReportView_NotDownloaded_Text:
    "Le rapport d'intervention demandé ne se trouve pas dans les données téléchargées. Veuillez retourner en ligne avant de l'ouvrir de nouveau.",
  RampCard_Processing: 'En traitement',
  RampCard_Active: 'Active',
  RampCard_Failed: 'Échec',
  RampCard_StatusUnknown: "L'état de l'activation de la carte Ramp n'a pas pu être établi. Veuillez réessayer.",
  CardTransactionView_PhotoNotStored:
    "La photo de la transaction n° {0} n'a pas pu être envoyée. Veuillez sauvegarder de nouveau ou joindre une autre photo.",
  CardTransactionView_ReceiptPhotoNotStored:
    "La photo du reçu de la transaction n° {0} n'a pas pu être envoyée. Veuillez sauvegarder de nouveau ou joindre une autre photo.",
  CallReportView_AssemblySave: 'Sauvegarder',
  CallReportView_AssemblySaveDraft: 'Sauvegarder le brouillon',
  CallReportView_AssemblyStoreRequestsLabel: 'Demandes du magasin',
  CallReportView_AssemblyWorkLabel: "Travail d'assemblage",
  CallReportView_AssignmentNotExistOrNoPermissions:
    "L'affectation demandée n'existe pas ou vous n'avez pas l'autorisation de l'ouvrir.",
  CallReportView_btnSignature: 'Signature du gérant du magasin',
  CallReportView_CannotDisplayOrEdit: "Ce rapport d'intervention ne peut pas être affiché ni modifié ici.",
  CallReportView_CannotEditProjectedSJA:
    "Ce rapport d'intervention ne peut pas être modifié, car il n'est attribué à aucun employé.",
  CallReportView_DiscardChangesButton: 'Supprimer les modifications',
  CallReportView_DiscardChangesHeader: 'Supprimer les modifications?',
  CallReportView_DiscardChangesPrompt: "Vos modifications au rapport d'intervention n'ont pas été enregistrées.",
  CallReportView_DiscardWorkPeriodAndChangesPrompt:
    "Votre période de travail en cours et vos autres modifications au rapport d'intervention n'ont pas été enregistrées.",
  CallReportView_hdrEvidenceAllowed: 'Preuve permise',
  CallReportView_hdrEvidenceRequired: 'Preuve requise!',
  CallReportView_MoreThanOneAssignment: "Ce rapport d'intervention comprend plus d'une affectation.",
  CallReportView_msgEvidenceAllowed: 'Nous vous encourageons à obtenir la signature du gérant du magasin comme preuve.',
  CallReportView_msgEvidenceRequired:
    "Vous devez obtenir la signature du gérant du magasin pour que votre rapport d'intervention soit considéré comme complet.",
  CallReportView_NoQuestionsLabel: 'Aucune question',
  CallReportView_POAndKeyRecLabel: 'Bon de commande et Key Rec',
  CallReportView_PurchaseOrderIDsDoNotLineUp: 'Les Key Recs et les bons de commande ne concordent pas.',
  CallReportView_StartStopValidate:
    "Vous devez régler les messages de validation suivants avant de commencer ou d'arrêter le travail.",
  CallReportView_StoreManagerSignatureLabel: 'Signature du gérant du magasin',
  CallReportView_UnsavedAnswersText:
    "Appuyez sur OK pour sauvegarder vos réponses maintenant. {0}\r\nSi vous annulez, le PDF de preuve de ce rapport d'intervention ne contiendra pas vos réponses.",
  CallReportView_UnsavedAnswersTitle: 'Vous avez des réponses non sauvegardées',
  CallReportView_BtnCardManagement: 'Gestion de la carte',
  CallReportView_CannotBeOpenedOtherThanScheduledDate: 'Vous ne pouvez faire ce travail que le {0}.',
  CallReportView_BtnRampCardActivation: 'Carte Ramp',
  CallReportView_RampCardActivation_ProcessingStatus_HeaderText: "Carte Ramp en cours d'activation",
  CallReportView_RampCardActivation_ProcessingStatus_MsgText:
    "L'activation d'une carte Ramp est en cours pour ce rapport d'intervention.",
  CallReportView_RampCardActivation_FailedStatus_HeaderText: "Échec de l'activation de la carte Ramp",
  CallReportView_RampCardActivation_ActiveStatus_HeaderText: 'Carte Ramp activée',
  CallReportView_RampCardActivation_ActiveStatus_MsgText:
    "La carte Ramp {0} a été activée pour ce rapport d'intervention.",
  CallReportView_WorkTimes_Text: 'Temps de travail',
  CallreportView_JobAttributeMsg_Header: 'Renseignements particuliers',
  CallreportView_AssemblyCountLabel_Text: '{0}{1} sur {2}',
  CallReportViewValidate_BeginDateOlder_Text:
    "La date de début ne peut pas remonter à plus de 24 heures pendant que le temps s'accumule.",
  CallreportViewValidate_ActivityDuration: '{0} : la durée ne peut pas être 0.',
  CallreportViewValidate_BeginTimeViolatesTimeInterval:
    "L'heure de début du travail n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  CallreportViewValidate_BreakBeginTimeAndEndTimeAreSame:
    "L'heure de début et l'heure de fin ne peuvent pas être identiques.",
  CallreportViewValidate_EndTimeViolatesTimeInterval:
    "L'heure de fin du travail n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  CallreportViewValidate_MissingWorkBeginTime: 'Vous devez indiquer la date de début du travail.',
  CallreportViewValidate_MissingWorkBeginDate: "Vous devez indiquer l'heure de début du travail.",
  CallreportViewValidate_MissingWorkBeginDateTime: "Vous devez indiquer la date et l'heure de début du travail.",
  CallreportViewValidate_MissingWorkEndTime: "Vous devez indiquer l'heure de fin du travail.",
  AdminView_CannotEditProjectedSJA:
    "Le temps administratif ne peut pas être modifié, car aucun employé n'est affecté au travail.",
  AdminView_DiscardChangesButton: 'Supprimer les modifications',
  AdminView_DiscardChangesHeader: 'Supprimer les modifications?',
  AdminView_DiscardChangesPrompt: "Vos modifications au temps administratif n'ont pas été enregistrées.",
  AdminTimeView_AddButton: 'Ajouter',
  AdminTimeView_TableHeader: 'Temps administratif',
  AdmintimeView_AdminBeginTime_ViolatesTimeInterval:
    "L'heure de début du temps administratif n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  AdmintimeView_AdminEndTime_ViolatesTimeInterval:
    "L'heure de fin du temps administratif n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  IncrementalTask_Header: 'Tâche additionnelle',
  IncrementalTask_RequiredQuestion_Validation:
    "Il reste {0} tâches additionnelles à terminer. Veuillez indiquer ci-dessous pourquoi elles n'ont pas été faites. Si vous préférez les terminer, choisissez Annuler et retournez aux questions.",
  IncrementalTask_SectionHeader: 'Cette tâche additionnelle devrait vous prendre {0} minutes.',
  IncrementalTask_SkipIncrementalTitle: 'Omettre la tâche additionnelle',
  IncrementalTask_SkipReason: "Veuillez indiquer pourquoi la tâche additionnelle n'est pas terminée",
  IncrementalTask_TooltipMessage:
    "Veuillez faire cette tâche additionnelle si vous en avez le temps. Le temps nécessaire est indiqué dans l'en-tête. Si vous ne pouvez pas la terminer, on vous demandera d'en donner la raison.",
  IncrementalTask_Warning: 'Avertissements sur les tâches additionnelles',
  Signature_Validation_SignatureOutsideBox:
    'La signature dépasse du cadre. Veuillez la corriger et la soumettre de nouveau.',
  SignatureView_AssignmentListHeader: 'Affectations',
  SignatureView_btnSubmit: 'Soumettre',
  SignatureView_ConfirmTitle: 'Soumettre la signature?',
  SignatureView_lblAgree:
    'En signant, vous confirmez que les renseignements recueillis par le représentant sont exacts.',
  SignatureView_lblComment: 'Commentaire :',
  SignatureView_lblEnterEmail: 'Entrez votre adresse courriel',
  SignatureView_lblFirstName: 'Prénom :',
  SignatureView_lblLandscape: "Pour de meilleurs résultats, tournez l'appareil à l'horizontale.",
  SignatureView_lblLastName: 'Nom de famille :',
  SignatureView_lblNeedEmailCopy: 'si vous voulez recevoir une copie de ce formulaire par courriel :',
  SignatureView_lblOptional: 'facultatif',
  SignatureView_lblSignature: 'Signature :',
  SignatureView_StoreManagerNotAvailable: "Le gérant du magasin n'était pas disponible pour signer",
  SignatureView_txtConfirm:
    'Une fois soumise, la signature ne peut plus être modifiée. Voulez-vous vraiment la soumettre?',
  SignatureView_ManagerInstructions_HeaderText: 'Pour les gérants',
  SignatureView_ManagerInstructions_ContentText: 'Avant de signer, veuillez appuyer sur le',
  SignatureView_ManagerInstructions_CheckMarkText: 'à côté de chaque article pour le confirmer.',
  SignatureView_AssembledList_LabelText: 'Bon de travail',
  SignatureNagMessageView_TurnOff: 'Ne plus afficher les messages sur la signature du gérant du magasin',
  Evidence_AddEvidence_Title_Text: 'Ajouter une preuve',
  EvidenceView_Camera: 'Appareil photo',
  EvidenceView_Gallery: 'Galerie',
  EvidenceListView_DeleteEvidenceHeaderText: 'Supprimer la preuve',
  EvidenceListView_DeleteEvidenceMsgText: 'Voulez-vous vraiment supprimer cette preuve?',
  EvidenceListView_NoEvidence: "Aucune preuve n'a été recueillie pour cette affectation.",
  EvidenceListView_OfflineMessage:
    'Les preuves recueillies avant le passage hors ligne ne figurent pas dans cette liste. Retournez en ligne pour voir la liste complète.',
  AddEvidenceMenuView_PendingUpload: "En attente d'envoi",
  AddEvidenceMenuView_PhotoUpload: 'Envoi en cours',
  AddEvidenceMenuView_PhotoUploadFailed: "Échec de l'envoi.",
  PhotoViewerDialog_PhotoDataMissing: 'Photo manquante',
  CardDisplayView_ActivatingLabel: 'Activation...',
  CardDisplayView_btnActivateLabel: 'Activer',
  CardDisplayView_btnRefreshLabel: 'Actualiser',
  CardDisplayView_ExpirationLabel: 'Exp. :',
  CardDisplayView_NoCardAssociatedLabel: 'Aucune carte associée',
  CardDisplayView_RefreshingLabel: 'Actualisation...',
  CardDisplayView_TodaysLimitLabel: "Limite d'aujourd'hui",
  CardEntryView_BtnCameraScanLabel: 'Numériser',
  CardEntryView_BtnConfirmLabel: 'Confirmer',
  CardEntryView_CardNumberLabel: 'Numéro de carte',
  CardEntryView_CardValidation_Text: 'Le numéro de carte doit compter 16 chiffres.',
  CardManagementView_BtnChangeCardIDLabel: 'Changer le numéro de carte',
  CardManagementView_Deactivate_HeaderText: 'Carte {0} désactivée',
  CardManagementView_DeactivateMessageText: "Votre carte {0} a été désactivée : '{1}'",
  CardManagementView_CardFailed_HeaderText: 'Échec de la carte {0}',
  CardManagementView_CardFailed_MessageText: "Votre carte {0} n'a pas pu être activée : '{1}'.",
  CardManagementView_CardDeactivating_WarningText:
    "L'activation de votre carte {0} désactivera votre carte {1}, car elles ont le même numéro.",
  CardManagementView_CardDeactivating_HeaderText: 'Activer la carte?',
  CardManagementView_DeleteTransactionReceipt_HeaderText: 'Supprimer le reçu?',
  CardManagementView_DeleteTransactionReceipt_WarningText:
    "Voulez-vous vraiment supprimer la photo du reçu de l'achat n° {0} de {1}, fait le {2}?",
  CardManagementView_ProductCard_HeaderText: 'Carte pour les produits',
  CardManagementView_SupplyCard_HeaderText: 'Carte pour les fournitures',
  CardManagementView_TransactionSummaryLabel: 'Sommaire des achats',
  CardTransactions_NothingToShow_Label: 'Rien à afficher',
  CardTransactions_Total_Label: 'Total :',
  ReceiptPhotoDialog_HeaderText: 'Recadrer la photo du reçu',

  // Survey
  SurveyView_PhotoTags: 'Étiquettes',
  SurveyView_FirstUnanswered: '1re question sans réponse',
  SurveyView_FirstUnansweredRequired: '1re question obligatoire sans réponse',
  SurveyView_ErrorCount_Singular: '{0} erreur',
  SurveyView_ErrorCount_Plural: '{0} erreurs',
  SurveyView_PreviousError: 'Erreur précédente',
  SurveyView_NextError: 'Erreur suivante',
  SurveyView_NoQuestions: "Cette affectation n'a pas de questionnaire ou vous n'avez pas l'autorisation de le voir.",
  SurveyView_PhotoUploadCount: 'Photos à envoyer :',
  SurveyView_PhotoUploadFailed: "Échec de l'envoi de la photo.",
  SurveyView_PhotoUploadFailedFor: "Échec de l'envoi de la photo pour la question {0}.",
  SurveyView_UnResolvedErrors: 'Il reste des erreurs à corriger',
  SurveyView_UnlockEditorInfoText: 'Appuyez sur le cadenas pour déverrouiller.',
  SurveyView_ConfirmUnlockSurveyPromptHeader: 'Déverrouiller le questionnaire?',
  SurveyView_ConfirmUnlockSurveyPrompt: 'Voulez-vous vraiment déverrouiller ce questionnaire pour le modifier?',
  SurveyView_QALockedInfoText: 'Ce questionnaire ne peut plus être modifié, car le délai pour le faire est écoulé.',
  SurveyView_PhotoUpload_TimeoutConfirmation:
    "L'envoi des photos prend du temps.  Choisissez OK pour attendre la fin de l'envoi, ou Annuler pour l'arrêter.",
  QandAView_PhotoCaption: 'Légende :',
  QandAView_PhotoCaptureFailed_Content:
    "Une erreur est survenue lors du traitement de la photo choisie. {0} Détails de l'erreur : {1}",
  QandAView_PhotoCaptureFailed_Title: 'Échec de la prise de photo',
  QandAView_PhotoFilename: 'Nom du fichier :',
  QandAView_PhotoSelect_ErrorMessage: 'Un problème est survenu avec cette photo.  Veuillez réessayer.',
  QandAView_PhotoSelect_ErrorTitle: 'Erreur de photo',
  QandAView_ValidateGridDynamicUniqueness: 'Les rangées {0} ont la même réponse à la première question.',

  // Work time, meal breaks, punches and location
  StartStopWorkTimeView_OptIn: 'Consentir',
  StartStopWorkTimeView_RestorePunchesPrompt:
    'Voulez-vous charger les heures de début et de fin déjà enregistrées pour cette affectation?',
  StartStopWorkTimeView_RestorePunchesPromptHeader: 'Récupérer le temps de travail?',
  StartStopWorkTimeView_StartWork: 'Commencer le travail',
  StartStopWorkTimeView_StopWork: 'Arrêter le travail',
  StartStopWorkTimeView_WorkStarted: 'Travail commencé : ',
  StartStopWorkTimeView_WorkStopped: 'Travail arrêté : ',
  StartStopWorkTimeView_WorkDuration: 'Durée du travail :',
  StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Title: 'Voulez-vous vraiment arrêter le travail?',
  StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Text:
    "Voulez-vous vraiment terminer votre période de travail? Votre temps de travail sur place est de {0} heures, {1} minutes; la durée prévue de l'affectation est de {2} heures, {3} minutes.  \r\n\r\nChoisissez “Annuler” ci-dessous pour poursuivre votre affectation. \r\nChoisissez “OK” ci-dessous pour remplir le rapport d'intervention de votre affectation.",
  StartStopWorkTimeView_WorkDuration_BelowInStoreMin_Reminder_Text:
    "Si cette entrée de temps est exacte, ne la modifiez pas et continuez. Si elle n'est pas exacte, veuillez entrer le temps exact et sauvegarder de nouveau. Nous vous rappelons que les employés payés à l'heure doivent déclarer avec exactitude toutes les heures travaillées pour Brennholm.",
  StartStopWorkTimeView_CauseCompliant_Title: 'Conforme',
  StartStopWorkTimeView_CauseNotOptedIn_Title: 'Consentement non donné',
  StartStopWorkTimeView_CauseNotOptedIn_Text: "Vous n'aviez pas donné votre consentement au moment du pointage.",
  StartStopWorkTimeView_CauseStoreLocation_Title: 'Position du magasin inconnue',
  StartStopWorkTimeView_CauseManuallyEdited_Title: 'Temps modifié manuellement',
  StartStopWorkTimeView_CauseManuallyEdited_Text:
    "Le temps a été modifié manuellement. Aucune donnée de localisation n'a été recueillie.",
  StartStopWorkTimeView_CauseTooFarFromStore_Title: 'Trop loin du magasin',
  StartStopWorkTimeView_EntryDate: 'Date de saisie',
  StartStopWorkTimeView_EntryTime: 'Heure de saisie',
  BreaktimeView_BreakBeginTime_ViolatesTimeInterval:
    "L'heure de début de la pause n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  BreaktimeView_BreakEndTime_ViolatesTimeInterval:
    "L'heure de fin de la pause n'est pas valide.  Les minutes doivent être divisibles par {0}.",
  BreaktimeView_BeginMealBreak: 'Commencer la pause repas',
  BreaktimeView_AddMealBreak: 'Ajouter une pause repas',
  BreaktimeView_CancelMealBreak_HeaderText: 'Annuler la pause repas?',
  BreaktimeView_CancelMealBreak_Text:
    "Votre pause repas n'a duré que {0} minutes. Une période de repas hors service doit durer au moins {1} minutes. Voulez-vous vraiment annuler cette pause repas?\r\n\r\nChoisissez “Annuler” pour poursuivre la pause repas jusqu'aux {1} minutes exigées. \r\nChoisissez “OK” pour supprimer toute la pause repas et poursuivre votre travail.",
  BreaktimeView_ShortMealBreakWarning_HeaderText: 'Pause repas trop courte',
  BreaktimeView_ShortMealBreakWarning_Text:
    "Votre pause repas n'a duré que {0} minutes. Une période de repas hors service doit durer au moins {1} minutes. Voulez-vous poursuivre votre pause repas, ou y mettre fin maintenant et prendre une pause plus courte?\r\n\r\nChoisissez “Annuler” pour poursuivre la pause repas jusqu'aux {1} minutes exigées. \r\nChoisissez “OK” pour mettre fin à la pause repas maintenant, inscrire une pause repas plus courte et poursuivre votre travail.",
  BreaktimeView_MealBreakClockHelp_Title: 'Temps de pause repas',
  BreaktimeView_BeginMealBreakClockHelp_Text:
    "Le bouton Commencer la pause repas démarre le chronomètre d'une période de repas hors service de {0} minutes. Utilisez-le pour commencer votre période de repas hors service, s'il y a lieu.",
  BreaktimeView_CancelMealBreakClockHelp_Text:
    "Le bouton Annuler la pause repas arrête le chronomètre et remet les minutes dans votre temps de travail. Ne l'utilisez que si vous avez commencé une pause repas par erreur.",
  BreaktimeView_EndMealBreakClockHelp_Text:
    "Si vous choisissez Commencer la pause repas après une pause repas complète, le chronomètre d'une autre période de repas hors service de {0} minutes démarre.",
  BreakTimeView_TableHeader: 'Pauses',
  BreakTimeView_MealBreak_HeaderText: 'Pause repas',
  BreakTimeView_btnCancelMealBreak_Text: 'Annuler la pause repas',
  BreakTimeView_btnEndMealBreak_Text: 'Terminer la pause repas',
  PunchesView_BreakErrorHeader: 'Avis de pause repas trop courte',
  PunchesView_BreakErrorText:
    "Votre absence n'a pas été assez longue pour compter comme une pause repas de {0} minutes.",
  PunchesView_Periodic: 'Périodique :',
  PunchesView_Start: 'Début ',
  PunchesView_Stop: 'Fin ',
  PunchLocationView_Map: 'Carte',
  PunchLocationView_MissingStoreLocation:
    "Nous avons pu enregistrer votre position, mais nous n'avons pas pu déterminer l'adresse exacte du magasin.",
  PunchLocationView_NoLocation: "Nous n'avons pas pu déterminer votre position.",
  PunchLocationView_NoLocation_CheckSettings:
    "Nous n'avons pas pu déterminer votre position. Veuillez vérifier les réglages de votre appareil.",
  PunchLocationView_SelfAndStoreLocation: 'Vous semblez être à {0} milles du magasin.',
  PunchLocationView_SelfAndStoreLocation_PastTense: 'Vous sembliez être à {0} milles du magasin.',
  PunchLocationView_Title: 'Lieu de travail',
  LocationServiceNotEnable_Alert:
    "Les services de localisation ne sont pas activés sur cet appareil.\r\n\r\nImpossible d'obtenir une position GPS, car les services de localisation de votre appareil ne sont pas activés. Vous devez respecter les “Attentes supplémentaires liées à l'utilisation de votre propre appareil”, qui exigent que les services de localisation de votre appareil mobile soient activés pendant vos heures de travail. \r\n\r\nActivez ou autorisez les services de localisation dans les réglages de votre appareil, puis appuyez sur “Réessayer” ci-dessous.",
  LocationServiceNotEnable_HeaderText: 'Services de localisation non activés',
  LocationServiceNotEnable_PastTense:
    "Impossible d'obtenir une position GPS, car les services de localisation de votre appareil n'étaient pas activés.",
  LocationServicePermission_Alert:
    "L'application Zarel n'a pas l'autorisation d'accéder aux services de localisation. \r\n\r\nImpossible d'obtenir une position GPS, car l'application Zarel n'a pas l'autorisation d'accéder aux services de localisation de votre appareil. Vous devez respecter les “Attentes supplémentaires liées à l'utilisation de votre propre appareil”, qui exigent que les services de localisation de votre appareil mobile soient activés pendant vos heures de travail. \r\n\r\nAutorisez l'application Zarel à accéder aux services de localisation dans les réglages de votre appareil, puis appuyez sur “Réessayer” ci-dessous.",
  LocationServicePermission_HeaderText: 'Autorisation manquante',
  LocationServicePermission_PastTense:
    "Impossible d'obtenir une position GPS, car l'application Zarel n'avait pas l'autorisation d'accéder aux services de localisation de votre appareil.",
  DeviceCouldNotGetLocation_Alert:
    "L'appareil n'a pas pu obtenir de position.\r\n\r\nImpossible d'obtenir une position GPS précise. Veuillez vous déplacer, puis choisir Réessayer. \r\n\r\nSi vous ne trouvez pas de meilleur endroit ou si ce message revient après vous être déplacé, choisissez Ignorer",
  DeviceCouldNotGetLocation_HeaderText: 'Position introuvable',
  DeviceCouldNotGetLocation_PastTense: "Impossible d'obtenir une position GPS précise sur votre appareil.",

  // Assembly work
  AssemblyPhotoDialog_NoBarcodeFormats:
    "Impossible de numériser le code-barres. Le paramètre Assembly_SerialNumber_BarcodeScanFormats n'est pas défini.",
  AssemblyPhotoDialog_RotateError: 'Erreur lors de la rotation de la photo',
  AssemblyWorkView_SKUsLabel: 'UGS',
  AssemblyWorkView_DuplicateSKUMsgText:
    "L'UGS {0} a déjà été ajoutée. Pour changer la quantité, supprimez d'abord la rangée existante.",
  AssemblyWorkView_AssembledListText: 'Bon de travail',
  AddAssemblyWorkView_Title: 'Ajouter au bon de travail',
  AddAssemblyWorkView_ScanUPC: 'Numériser le CUP',
  AddAssemblyWorkView_Item_PluralText: 'articles',
  AddAssemblyWorkView_Item_SingularText: 'article',
  AddAssemblyWorkView_ScanBarCode_Error: 'Erreur de lecture du code à barres',
  AssemblyAddItemDialog_AddItem: "Ajouter l'article?",
  AssemblyItemListView_UPCNotFound_MsgHeaderText: 'CUP introuvable',
  AssemblyItemListView_UPCNotFound_MsgText: "Aucun article n'a le CUP {0}.",
  AssemblyItemListView_UPCAlreadyExisits_MsgHeaderText: 'CUP déjà ajouté',
  AssemblyItemListView_UPCAlreadyExisits_MsgText: 'Les articles portant le CUP {0} ont déjà été ajoutés.',
  AssemblyItemListView_RemoveItem_MsgHeaderText: "Retirer l'article?",
  AssemblyItemListView_RemoveItem_ConfirmationText: 'Voulez-vous vraiment retirer {0} de la liste?',
  AssemblyItemListView_RemoveItem_SerialsNumber_ConfirmationText:
    'Numéros de série déjà recueillis pour cet article : {0}.',
  AssemblyItemsListView_Add: 'Ajouter',
  AssemblyItemsListView_Serials: 'N° de série',
  AssemblyItemsListView_ProductUPC: 'CUP',
  AssemblyItemsListView_ProductSKU: 'UGS prod.',
  AssemblyItemsListView_AssemblySKU: 'UGS assem.',
  AssemblyItemsListView_Price: 'Prix',
  AssemblyItemsListView_TotalWorkItems: 'Total des articles du bon de travail',
  AssemblyItemRowView_RemoveSKU_ConfirmationText: 'Voulez-vous vraiment retirer cette UGS?',
  AssemblyItemRowView_RemoveSKU_Header: "Retirer l'UGS?",
  AssemblyItemTableView_ExpenseSKUTypeLabel: 'Dépenses',
  AssemblyItemTableView_PriceLabel: 'Prix',
  AssemblyItemTableView_QtyLabel: 'Qté',
  AssemblyItemTableView_SKULabel: 'UGS',
  AssemblyPhotoDialog_PhotoDataMissing: 'Photo manquante',
  AssemblyPhotoDialog_ScanBarcode: 'Numériser le code-barres',
  AssemblyPhotoDialog_SelectText: 'Sélectionner le texte',
  AssemblyPhotoDialog_TurnLeft: 'Pivoter à gauche',
  AssemblyPhotoDialog_TurnRight: 'Pivoter à droite',
  SerialNumberListView_Blank: 'Vide',
  SerialNumberListView_Duplicate: 'En double',
  KeyRecPOView_ExpenseAssemblyHeader: 'Assemblage – dépenses',
  KeyRecPOView_Name: 'Nom',
  KeyRecPOView_POKeyRecHeader: 'Bons de commande et Key Recs',
  KeyRecPOView_SelectPODialog_SelectLabelText: 'Choisir un bon de commande',
  KeyRecPOView_SelectKeyRecDialog_SelectLabelText: 'Choisir un Key Rec',
  KeyRecPOView_NoTextFromPhoto_Text: 'Aucun texte reconnu sur la photo',
  KeyRecPOView_TextFromPhotoError_Text: 'Erreur de lecture du texte de la photo',
  KeyRecPOView_AssemblyPhotoDialog_Title: 'Photo du bon de commande et du Key Rec',
  KeyRecPOView_KeyRecPOPhotoPKMissing_Singular:
    "La photo du Key Rec et du bon de commande pour {0} n'a pas pu être envoyée. Veuillez sauvegarder de nouveau ou joindre une autre photo.",
  KeyRecPOView_KeyRecPOPhotoPKMissing_Plural:
    "Les photos du Key Rec et du bon de commande pour {0} et {1} n'ont pas pu être envoyées. Veuillez sauvegarder de nouveau ou joindre d'autres photos.",
  SerialNumberView_SerialNumberPhotoMissing_Singular: 'Il manque la photo du numéro de série {0}.',
  SerialNumberView_SerialNumberPhotoMissing_Plural: 'Il manque les photos des numéros de série {0} et {1}.',
  SerialNumberView_SerialNumberJustificationMissing_Singular:
    'Le numéro de série {0} est vide. Entrez-le ou indiquez pourquoi il est vide.',
  SerialNumberView_SerialNumberJustificationMissing_Plural:
    'Les numéros de série {0} et {1} sont vides. Entrez-les ou indiquez pourquoi ils sont vides.',
  SerialNumberView_AssemblyPhotoDialog_Title: 'Photo du numéro de série',
  SerialNumberView_ReadingTextFromPhoto_ErrorText: 'Erreur de lecture du texte de la photo',
  SerialNumberView_DeleteSN_Title: 'Supprimer le numéro de série?',
  SerialNumberView_DeleteSN_Text:
    'Voulez-vous vraiment supprimer le numéro de série {0}? Une photo ou un numéro a déjà été recueilli.',
  SerialNumberView_SerialNumberPhotoPKMissing_Plural:
    "Les photos des numéros de série {0} et {1} n'ont pas pu être envoyées. Veuillez sauvegarder de nouveau ou joindre d'autres photos.",
  SerialNumberView_SerialNumberPhotoPKMissing_Singular:
    "La photo du numéro de série {0} n'a pas pu être envoyée. Veuillez sauvegarder de nouveau ou joindre une autre photo.",
  SerialNumberListView_Serials: 'N° de série',
  SelectSKUView_GeneralHeader: 'Choisir une UGS générale',
  SelectSKUView_ExpenseHeader: 'Choisir une UGS de dépenses',
  StoreRequestView_HeaderText: 'Demandes actuelles du magasin',
  StoreRequestView_NoStoreRequestsLabel: 'Aucune demande du magasin',
  StoreRequestView_RequestsOnlyLabel: 'Demandes seulement',
  StoreRequestView_OnHandLabel: 'EM : En main',
  StoreRequestView_AssembledLabel: 'A : Assemblés',
  StoreRequestView_RequestedLabel: 'D : Demandés',
  StoreRequestView_BuiltLabel: 'F : Faits',
  StoreRequestView_GridColumn_OH: 'EM',
  StoreRequestView_GridColumn_R: 'D',
  StoreRequestView_GridColumn_B: 'F',
  StoreRequestView_DataFetchError_Text:
    'Impossible de charger les dernières demandes du magasin. Vérifiez votre connexion Internet et appuyez sur le bouton ci-dessous pour réessayer.',
  StoreRequestView_RefreshButton_Text: 'Actualiser',
  KeyRecPOView_POLabel: 'Bon de commande',
};
