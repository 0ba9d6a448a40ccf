/** The client's own texts: shared words and patterns, application messages, checks, pages and popups. */
export const mobile = {
  MobileClient_Literals: {
    DateFormat: 'MM/DD/YYYY',
    TimeFormat: 'h:mm A',
    DateTimeFormat: 'MM/DD/YYYY h:mm A',
    DateTimeFormatWithSeconds: 'MM/DD/YYYY h:mm:ss A',
    Loading: 'Loading',
  },
};
