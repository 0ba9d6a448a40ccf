import type { Translation } from '../localized-strings';

export const records: Translation = {
  Strings_Address: {
    Address_Validate_Address1: 'Por favor ingrese la dirección de la calle 1.',
    Address_Validate_City: 'Por favor ingrese una ciudad.',
    Address_Validate_Country: 'Por favor ingrese un País.',
    Address_Validate_PostalCode_Required: 'Por favor ingrese un Código Postal.',
    Address_Validate_State: 'Por favor, ingresa un estado.',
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
  },
  Strings_ExpenseReimbursementRate: {
    Value_ReimbursementRateBasisPerAssignment: 'Cantidad por visita',
    Value_ReimbursementRateBasisPerHour: 'Cantidad por hora',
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
    Answer_Validate_AnswerBaseQuestionRequired_Mobile: 'Esta pregunta requiere una respuesta',
    Answer_Validate_NumericAnswerAnswerTextLenFalseCondition_Mobile: 'Tu respuesta debe ser numérica.',
    Answer_Validate_NumericAnswerAnswerTextLenTrueCondition_Mobile:
      "Su respuesta debe ser al menos '{0}' y no puede exceder '{1}'.",
    Answer_Validate_TextAnswerWhiteSpaceText:
      'Las respuestas de texto no pueden contener solo espacios o saltos de línea\r\n',
    GridAnswer_ValidateGridDynamicUniqueness:
      'Las filas {0} tienen la misma respuesta a la pregunta de la primera columna.',
  },
};
