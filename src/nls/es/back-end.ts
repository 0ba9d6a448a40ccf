import type { Translation } from '../localized-strings';

export const backEnd: Translation = {
  'Strings_Kelterra.Controls.Messaging.Silverlight': {
    InboxPage_lblDividerContent: 'Buzón',
    dlg_ViewMessage_lblHighImportanceMessageContent: 'Este mensaje fue enviado con gran importancia',
  },
  'Strings_Kelterra.Controls.QandA.Silverlight': {
    Generic_xaml_SurveyControlTemplate_tblkQuestionText: 'Preguntas',
    GridDynamicRowsAnswerControl_msgDeleteWarning_Tiltle: 'Eliminar advertencia',
    GridDynamicRowsAnswerControl_msgDeleteWarningText: '¿Seguro que quieres borrar la línea? {0} ?',
    GridQuestionGridViewColumn_hdrRequiredText: '(Necesario)',
    GridQuestionGridViewColumn_hdrUniqueText: '(Único)',
    PictureAnswerControl_IncorrectJPEGFormatText:
      'El formato interno de la foto no es un formato JPEG reconocido y la foto no se puede cargar.',
    PictureAnswerControl_IncorrectJPEGFormatTitle: 'Formato de archivo incorrecto',
    SurveyFormEditorPage_btnCloseContent: 'Cerrar',
    Generic_xaml_PictureAnswerControlTemplate_btnClearContent: 'Claro',
  },
};
