import type { Translation } from '../localized-strings';

export const framework: Translation = {
  'Strings_Mossgrave.Wendlecore.Connect.Silverlight': {
    dlg_ChangePassword_hdrChangePasswordText: 'Cambiar contraseña',
    dlg_ChangePassword_lblConfrimPasswordContent: 'Confirmar contraseña',
    dlg_ChangePassword_lblNewPasswordContent: 'Contraseña nueva',
    dlg_ChangePassword_lblOldPasswordContent: 'Contraseña anterior',
    dlg_ChangePassword_msgConfirmPasswordNotBlankText: 'Debe confirmar la contraseña nueva.',
    dlg_ChangePassword_msgNewAndConfirmPasswordNotMatchText: 'La contraseña nueva y su confirmación no coinciden.',
    dlg_ChangePassword_msgNewPasswordNotBlankText: 'Debe ingresar la contraseña nueva.',
    dlg_ChangePassword_msgOldPasswordNotBlankText: 'Debe ingresar la contraseña anterior.',
    dlg_Justification_HeaderEmpOffSchedule: 'Justificación del trabajo fuera de horario',
    dlg_Justification_HeaderOverrideAutoSchedule: 'Cambio a la programación automática',
    dlg_Justification_HeaderScheduleText: 'Justificación del cambio de horario',
    dlg_Justification_HeaderText: 'Solicitud de corrección de la hoja de tiempo',
    JustificationControl_lblExplanation_Text: 'Explicación',
    JustificationControl_lblExplanationOptional_Text: 'Agregue más información (opcional)',
    JustificationControl_lblExplanationRequired_Text: 'Agregue más información (obligatorio)',
    JustificationControlDisclaimerFooterText:
      '¹ Brennholm significa la empresa de Brennholm que emplea al empleado, según el nombre que aparece en su recibo de pago.',
    JustificationControlDisclaimerText:
      'Como gerente de este empleado, confirmo que el empleado pidió esta corrección de su hoja de tiempo y que las horas de trabajo y de comida corregidas son exactas. Entiendo que Brennholm¹ no permite falsificar los registros de tiempo y que hacerlo puede dar lugar a medidas disciplinarias, incluido el despido.\r\n\r\nAl tocar OK, firmo electrónicamente esta corrección de la hoja de tiempo.',
    JustificationControlLblExplanationOverrideAutoScheduleText:
      'Seguimos mejorando la programación automática. Saber por qué hizo cambios nos ayudará a perfeccionarla.',
    JustificationControlLblReasonEmpOffScheduleText:
      'Debe justificar por qué eligió para esta asignación una fecha de trabajo distinta de la programada.',
    JustificationControlLblReasonText: '¿Por qué corrige esta información? ',
    LoginControl_msgAccountLockoutText:
      'Su cuenta se bloqueó por demasiados intentos fallidos de iniciar sesión.  Llame al centro de soporte al 800-555-0117, opción 2, para restablecer su contraseña.',
    LoginControl_msgADNoMatchingAccount:
      'Ninguna cuenta de usuario corresponde a su registro de Active Directory.  Comuníquese con su supervisor.',
    LoginControl_msgADPasswordExpiredText: 'Su contraseña de Active Directory venció.  Comuníquese con su supervisor.',
    LoginControl_msgAlreadyLoggedInAsAnother:
      'Ya hay otra cuenta de usuario con la sesión abierta en este navegador.  Toque OK para cerrar de inmediato la sesión de la otra cuenta y continuar, o toque Cancelar para terminar primero su trabajo en la otra cuenta.',
    LoginControl_msgAppCredentialsInvalid:
      'Las credenciales del sistema no son válidas.  Si el problema continúa, avise a un administrador del sistema.',
    LoginControl_msgApplicationIsCurrentlyofflineText:
      'La aplicación está fuera de servicio en este momento. Inténtelo más tarde.',
    LoginControl_msgTitleText: 'Acceso a la aplicación',
    LoginControl_msgUnableLogText: 'No se pudo iniciar sesión con ese nombre de usuario y esa contraseña.',
    LoginControl_msgUserAccountInactive:
      'Su cuenta de usuario está inactiva.<br><b><i>NOTA:</i></b> Se activará automáticamente cuando tenga alguna actividad programada.<br>Pida a su supervisor que le programe trabajo.',
  },
  'Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight': {
    ComboBoxControl2_NullValueText: '(ninguno)',
  },
  'Strings_Mossgrave.Peerlodge.Controls.Silverlight': {
    AddressControl_btnMap_Content: 'Mapa',
    AddressControl_btnRecalculateGeocodes_Content: 'Recalcular coordenadas',
    AddressControl_lblAddress1_Content: 'Dirección 1',
    AddressControl_lblAddress2_Content: 'Dirección 2',
    AddressControl_lblAddress3_Content: 'Dirección 3',
    AddressControl_lblCarrierRoute_Content: 'Ruta del portador',
    AddressControl_lblCity_Content: 'Ciudad',
    AddressControl_lblLatitude_Content: 'Latitud',
    AddressControl_lblLongitude_Content: 'Longitud',
    AddressControl_lblName_Content: 'Nombre',
    AddressControl_lblPostalCode_Content: 'Código postal',
    AddressControl_lblRegion_Content: 'Región',
    AddressControl_lblState_Content: 'Estado',
    AddressControl_btnRemove_Content: 'Retirar',
    EAddressControl_btnRemove_Content: 'Retirar',
    PhoneControl__btnRemove_Content: 'Retirar',
    PhoneControl_lblPhone_Content: 'Teléfono',
  },
  DesktopClient_Views: {
    AddressControl_btnPaste_Content: 'Pegar',
    AddressControl_AlertMessage_Text: 'La dirección cambió. ¿Quiere conservar las coordenadas geográficas actuales?',
    AddressControl_AlertMessage_Title: '¿Conservar las coordenadas?',
    AddressControl_lblCountry_Content: 'País',
    AddressReview_btnRecalculateGeocodes_Text: 'Recalcular coordenadas',
    AddressReview_RecalculateGeocodes_ConfirmationText: 'Se envió la solicitud para recalcular las coordenadas.',
    dlg_OtherPay_Amount_Header_Text: 'Monto',
    dlg_OtherPay_Approved_Header_Text: 'Aprobado',
    dlg_OtherPay_Assignment_Header_Text: 'Asignación',
    dlg_OtherPay_Date_Header_Text: 'Fecha',
    dlg_OtherPay_Description_Header_Text: 'Descripción',
    dlg_OtherPay_OtherPayType_Header_Text: 'Tipo de pago',
    dlg_OtherPay_PaidDate_Header_Text: 'Fecha de pago',
    dlg_OtherPay_Quantity_Header_Text: 'Cantidad',
    dlg_OtherPay_Rate_Header_Text: 'Tarifa',
    dlg_OtherPay_Title_Text: 'Otros pagos - {0} - Semana que termina el {1}',
    dlg_PersonalProfile_lblDepartmentContent: 'ID del departamento:',
    dlg_StoreJob_StoreCombo_StreetAddresshdr_Text: 'Dirección',
    dlg_StoreJob_StoreCombo_TDLinxIDhdr_Text: 'ID de TDLinx',
    InvalidLocationView_Text:
      "No pudimos procesar su solicitud. <a href='#home'>Toque aquí</a> para ir a su página de inicio o use el botón Atrás del navegador para volver a la página anterior.",
    InvalidLocationView_Title: 'URL no válida',
    Justification_PlaceHolder_Text: 'Elegir un motivo',
    Opportunity_Exception_HeaderText: 'Oferta',
    OpportunityAccept_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      'Lo sentimos, no se pudo aceptar esta oferta; es posible que ya se haya aceptado o rechazado.',
    OpportunityDecline_Exception_AlreadyAcceptedOrDeclinedExceptionText:
      'Lo sentimos, no se pudo rechazar esta oferta; es posible que ya se haya aceptado o rechazado.',
    RescheduleDialog_AlertMessage_Text: 'Error al reprogramar',
  },
  'Strings_Mossgrave.Wendlecore.Options.Silverlight': {
    Comparator_All_Text: 'Todas',
    Comparator_Between_Text: 'Entre',
    Comparator_Contains_Text: 'Contiene',
    Comparator_Exact_Text: 'Exacto',
    Comparator_GreaterThan_Text: 'Mas grande que',
    Comparator_LessThan_Text: 'Menos que',
    Comparator_None_Text: 'Ninguna',
    Comparator_StartsWith_Text: 'Comienza con',
  },
  DesktopClient_GridColumns: {
    Job_ShowCardBalanceInZarelMobile_ColumnHeader: 'Mostrar el saldo de la tarjeta en Zarel Mobile',
    Job_CardLoadforSupply_ColumnHeader: 'Carga de la tarjeta de suministros',
    Job_CardLoadforPurchase_ColumnHeader: 'Carga de la tarjeta de compras',
  },
};
