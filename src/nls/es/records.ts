import type { Translation } from '../localized-strings';

export const records: Translation = {
  Strings_Address: {
    Address_Validate_Address1: 'Por favor ingrese la dirección de la calle 1.',
    Address_Validate_City: 'Por favor ingrese una ciudad.',
    Address_Validate_Country: 'Por favor ingrese un País.',
    Address_Validate_PostalCode_Required: 'Por favor ingrese un Código Postal.',
    Address_Validate_State: 'Por favor, ingresa un estado.',
  },
  Strings_AssemblyItem: {
    Validate_AssemblyItems_KeyRec_PO_Missing: 'El Key Rec y la orden de compra del minorista son obligatorios.',
    Validate_AssemblyItems_KeyRecAndPOPhoto_Missing: "Falta la foto del Key Rec y de la orden de compra de '{0}'.",
    AssemblyItem_Validate_KeyRec_ExceedsMaxLength: 'El Key Rec no puede tener más de {0} caracteres.',
    AssemblyItem_Validate_PO_ExceedsMaxLength: 'La orden de compra del minorista no puede tener más de {0} caracteres.',
    AssemblyItemDetail_Validate_SN_ExceedsMaxLength: 'El número de serie no puede tener más de {0} caracteres.',
    Validate_AssemblyItems_Expense_KeyRec_PO_Mismatch:
      'Todos los artículos de ensamblaje de gastos deben tener el mismo Key Rec y la misma orden de compra del minorista.',
    Validate_AssemblyItems_General_KeyRec_PO_Mismatch:
      'Todos los artículos de ensamblaje generales de un mismo departamento del minorista deben tener el mismo Key Rec y la misma orden de compra del minorista.',
    Validate_AssemblyItems_KeyRec_Shared: "El Key Rec de '{0}' no puede ser el mismo que el de gastos.",
    Validate_AssemblyItems_PO_Shared:
      "La orden de compra del minorista de '{0}' no puede ser la misma que la de gastos.",
    AssemblyItemDetail_Validate_DuplicateSN_Single: 'Número de serie repetido en la posición {0}',
    AssemblyItemDetail_Validate_DuplicateSN_Multiple: 'Números de serie repetidos en las posiciones {0} y {1}',
    Validate_AssemblyItems_KeyRec_Missing: "Falta el Key Rec de '{0}'.",
    Validate_AssemblyItems_PO_Missing: "Falta la orden de compra de '{0}'.",
  },
  Strings_Assignment: {
    Assignment_AutoSchedule_Text_Completed: 'Programada',
    Assignment_AutoSchedule_Text_Overridden: 'Modificada',
    Assignment_AutoSchedule_Text_Pending: 'Pendiente',
    Assignment_AutoSchedule_Text_None: '(ninguna)',
    Assignment_JustificationValidationMessage_OverrideScheduledDate:
      'Debe justificar por qué cambia esta asignación a un día distinto de la fecha ideal.',
    DisplayDate_AnyDateText_Mobile: '[Cualquier fecha]',
    DisplayTime_ToText: ' a ',
    EvidenceText_Allowed: 'Evidencia permitida',
    EvidenceText_CaptureSignature: 'obtener la firma del gerente de la tienda',
    EvidenceText_Required: 'Evidencia obligatoria',
    EvidenceText_RequiredAndMissing: 'Falta la evidencia obligatoria',
    DisplayTCCAttributes_Text: '{0}: {1}',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate: 'No puede completar este trabajo antes del {0}.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved:
      'No puede completar este trabajo antes del {0}.  Sus respuestas no se guardarán.',
    Validate_Assignment_CannotBeCompleted_BeforeWorkDate_AnswersNotSaved_Header: 'No se guardarán las respuestas',
  },
  Strings_BreakTime: {
    Validate_Duration: 'Descansos: la duración no puede ser más de 12 horas.',
    Validate_msgBreakTimeConflicts:
      'Horas de descanso {0} a {1} entra en conflicto con otro horas de descanso de {2} a {3}.',
  },
  Strings_Contact: {
    Contact_Validate_Name: 'Por favor ingrese un nombre.',
  },
  Strings_Evidence: {
    Validate_Evidence_InvalidFileType: 'Solo se admiten imágenes y archivos PDF como evidencia',
    Validate_PageNumberGreaterThanZero: 'El número de página debe ser mayor que cero.',
    Validate_PageNumberLessThan255: 'El número de página debe ser menor de 255.',
    Validate_Evidence_HasFile_Message:
      "No se pudo guardar la evidencia porque falta el archivo de uno o más registros. Use 'Eliminar' para quitar el registro, o seleccione un archivo con el botón 'Examinar' y luego haga clic en 'Aceptar'.",
    Validate_Evidence_NotValidOrDamagedFile_Message:
      'La imagen seleccionada no es válida o está dañada. Seleccione una imagen válida.',
    Validate_Evidence_StatusRequired_Message: 'El estatus de la evidencia es obligatorio',
  },
  Strings_ExpenseReimbursementRate: {
    Value_ReimbursementRateBasisPerAssignment: 'Cantidad por visita',
    Value_ReimbursementRateBasisPerHour: 'Cantidad por hora',
  },
  Strings_JobInfo: {
    DisplayPay_unknowncompensationText: 'pago desconocido',
  },
  Strings_JobInstructionsDocument: {
    JobInstructionsDocument_FileNameExt_PhysicalName: 'Resumen_del_trabajo',
  },
  Strings_JobAttribute: {
    Validate_ValueStringRequired: 'El valor del atributo es obligatorio.',
  },
  Strings_EmployeeAttribute: {
    Validate_ValueStringRequired: 'El valor del atributo es obligatorio.',
  },
  Strings_Survey: {
    QuestionOptionCollections_MustHaveAtLeastOneOption:
      'Una pregunta de opción múltiple debe tener al menos una opción de respuesta para guardarse.',
    Question_SharedQuestionWarning_MaxCount_IsChildOf: 'Esta pregunta depende de más de {0} preguntas principales',
    Question_SharedQuestionWarning_MaxCount_IsParentOf: 'Más de {0} preguntas dependen de esta pregunta',
    Question_SharedQuestionWarning_MaxCount_GridColumnQuestions: 'más de {0} preguntas de columna de cuadrícula',
    Question_SharedQuestionWarning_MaxCount_DefaultQuestions: 'más de {0} preguntas predeterminadas',
    Question_SharedQuestionWarning_MaxCount_JobQuestions: 'más de {0} preguntas de trabajo',
    Question_SharedQuestionWarning_MaxCount_ProjectQuestions: 'más de {0} preguntas de proyecto',
    Question_SharedQuestionWarning_MaxCount_AnswerCount: 'Esta pregunta tiene más de {0} respuestas',
    Answer_Validate_AnswerBaseQuestionRequired_Mobile: 'Esta pregunta requiere una respuesta',
    Answer_Validate_NumericAnswerAnswerTextLenFalseCondition_Mobile: 'Tu respuesta debe ser numérica.',
    Answer_Validate_NumericAnswerAnswerTextLenTrueCondition_Mobile:
      "Su respuesta debe ser al menos '{0}' y no puede exceder '{1}'.",
    Answer_Validate_PictureAnswerPhotoHasCaptionTextTrueCondition:
      'Para agregar una descripción, debe elegir una foto. La foto no se encuentra o está dañada; cargue una foto válida.',
    Answer_Validate_PictureAnswerPhotoHasTagsWithoutPhoto:
      'Para agregar etiquetas, debe elegir una foto. La foto no se encuentra o está dañada; cargue una foto válida.',
    Answer_Validate_TextAnswerWhiteSpaceText:
      'Las respuestas de texto no pueden contener solo espacios o saltos de línea\r\n',
    GridAnswer_ValidateGridDynamicUniqueness:
      'Las filas {0} tienen la misma respuesta a la pregunta de la primera columna.',
  },
  Strings_Time: {
    DisplayTime_ToText: ' a ',
    Time_Activity_StringFormatTo_MultipleDays_Text: '0 días',
    Time_Activity_StringFormatTo_MultipleDaysPlus_Text: '0+ días',
    Time_Activity_StringFormatTo_SingleDay_Text: '1 día',
    Time_Activity_StringFormatTo_SingleDayPlus_Text: '1+ día',
    Validate_BreakTimeOutsideTimeframe: 'El descanso de {0} a {1} está fuera del período de trabajo.',
    Validate_CompletedTimeErrorText: 'La hora de finalización no puede estar en el futuro.',
    Validate_ParitallyCompletedTimeErrorText: 'El tiempo de trabajo no puede estar en el futuro.',
    Validate_ValidBeginDate: 'Ingrese una fecha de trabajo válida.',
    Validate_ValidBeginTime: 'Ingrese una hora de inicio válida.',
    Validate_ValidEndTime: 'Ingrese una hora de fin válida.',
  },
  Strings_Travel: {
    Activity_TravelText: 'Viaje',
    Validate_DateTooOld: 'No puede registrar un viaje de hace más de 25 años.',
    Validate_FromAndToAddressNotSameLocation: 'El lugar de salida y el lugar de llegada deben ser distintos.',
    Validate_SelectCommuteOverrideReason: 'Debe elegir un motivo de excepción al trayecto al trabajo.',
    Validate_SelectFromAddress: 'Elija un lugar de salida.',
    Validate_SelectToAddress: 'Elija un lugar de llegada.',
  },
  SystemControlStrings: {
    DayOfWeek_Sunday: 'Domingo',
    DayOfWeek_Monday: 'Lunes',
    DayOfWeek_Tuesday: 'Martes',
    DayOfWeek_Wednesday: 'Miércoles',
    DayOfWeek_Thursday: 'Jueves',
    DayOfWeek_Friday: 'Viernes',
    DayOfWeek_Saturday: 'Sábado',
    GeoLocOptInMethod_AdminOptIn: 'Activada',
    GeoLocOptInMethod_EmployeeOptIn: 'Con autorización',
    GeoLocOptInMethod_None: 'Desactivada',
  },
  Strings_AssignmentAttribute: {
    Validate_ValueStringRequired: 'El valor del atributo es obligatorio.',
  },
  Strings_Employee: {
    Statuses_Active_Text: 'Activo',
    Statuses_Deceased_Text: 'Fallecido',
    Statuses_LeaveOfAbsence_Text: 'Con licencia',
    Statuses_PaidSuspension_Text: 'Suspendido con goce de sueldo',
    Statuses_Retired_Text: 'Jubilado',
    Statuses_Suspended_Text: 'Suspendido',
    Statuses_Terminated_Text: 'Desvinculado',
  },
  Strings_Message: {
    MessageVersion_Validate_BodyRequired: 'El texto del mensaje es obligatorio.',
  },
  Strings_Opportunity: {
    Exception_OpportunityAlreadyAcceptedExceptionText:
      'Lo sentimos, no se pudo aceptar esta oferta; es posible que ya se haya aceptado.',
  },
};
