import type { Translation } from '../localized-strings';

export const framework: Translation = {
  'Strings_Mossgrave.Peerlodge.Controls.Silverlight': {
    AddressControl_lblAddress1_Content: 'Dirección 1',
    AddressControl_lblAddress2_Content: 'Dirección 2',
    AddressControl_lblAddress3_Content: 'Dirección 3',
    AddressControl_lblCarrierRoute_Content: 'Ruta del portador',
    AddressControl_lblCity_Content: 'Ciudad',
    AddressControl_lblLatitude_Content: 'Latitud',
    AddressControl_lblLongitude_Content: 'Longitud',
    AddressControl_lblPostalCode_Content: 'Código postal',
    AddressControl_lblRegion_Content: 'Región',
    AddressControl_lblState_Content: 'Estado',
    AddressControl_btnRemove_Content: 'Retirar',
    EAddressControl_btnRemove_Content: 'Retirar',
    PhoneControl__btnRemove_Content: 'Retirar',
    PhoneControl_lblPhone_Content: 'Teléfono',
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
};
