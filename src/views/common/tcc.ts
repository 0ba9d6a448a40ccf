import { html, nothing, type TemplateResult } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { openLinkOutside } from '../../services/links';
import { bitmap, bitmapText } from './bitmap';
import './tcc.css';

export interface CardOptions {
  /** The assignment's employee stands at the top. */
  DisplayEmployeeName?: boolean;
  /** The employee stands in place of the assignment's store. */
  HideStoreInfo?: boolean;
  /** The first line is no heading. */
  DisplayStoreNameLite?: boolean;
  /** A tap on the picture, which is then a button. */
  onIcon?(): void;
  /** A tap anywhere on the text; keyboards and screen readers find the first line as its button. */
  onContent?(): void;
}

/** What the cards read of a record's template data; each kind of record has its own part of it. */
interface CardData {
  Type: string;
  BitmapName?: string;
  StoreLongName?: string;
  Address?: { FullAddressSingleLine?: string };
  DistanceText?: string;
  IsHourglass?: boolean;
  JobInfo?: { ID?: string; Description?: string; JobStatusReason?: string };
  EmployeeInfo?: { NameLFM?: string; PK?: number };
  DisplayDate?: string;
  DisplayTime?: string;
  DisplayDuration?: string;
  DisplayPay?: string;
  DisplayPayrollDate?: string;
  DisplayTCCAttributes?: string;
  EvidenceAllowedText?: string;
  isCompleted?: boolean;
  DisplayActivity?: string;
  MileageApprovable?: boolean;
  DisplayDistanceComputed?: string;
  DisplayNetDistance?: string;
  DisplayMileageRate?: string;
  DisplayMileagePayrollDate?: string;
  FromAddress?: { OwnerContactName?: string };
  ToAddress?: { OwnerContactName?: string };
  ShowCommuteInfo?: boolean;
  Drove?: boolean;
  Commute?: boolean;
  CommuteOverrideReasonDescription?: string;
  Activity?: string;
  Description?: string;
}

type Line = string | TemplateResult | TemplateResult[] | undefined | false;

const inRed = (text?: string) => text && html`<strong class="error">${text}</strong>`;

/** A line breaks between its pieces, after the bar. */
const line = (...pieces: Line[]) =>
  pieces
    .filter(Boolean)
    .map((piece, index, { length }) => html`<span class="piece">${piece}${index < length - 1 ? ' |' : ''}</span> `);

/** The time is what people look for first. */
const dates = ({ DisplayDate, DisplayTime, DisplayDuration }: CardData) => [
  DisplayDate,
  DisplayTime && html`<strong class="when">${DisplayTime}</strong>`,
  DisplayDuration,
];

const payLine = (data: CardData) => line(...dates(data), data.DisplayPay, inRed(data.DisplayPayrollDate));

const addressLine = ({ Address, DistanceText }: CardData) =>
  (Address?.FullAddressSingleLine || DistanceText) &&
  html`${Address?.FullAddressSingleLine} <span class="piece">${DistanceText}</span>`;

const jobLine = ({ JobInfo }: CardData) => `${JobInfo?.ID ?? ''} ${JobInfo?.Description ?? ''}`.trim();

const attributeLine = ({ DisplayTCCAttributes }: CardData) =>
  DisplayTCCAttributes && html`<span @click=${openLinkOutside}>${markup(DisplayTCCAttributes)}</span>`;

function assignmentLines(data: CardData, { DisplayEmployeeName, HideStoreInfo }: CardOptions): Line[] {
  const { EmployeeInfo, EvidenceAllowedText, isCompleted, IsHourglass, JobInfo } = data;
  const isEmployeeKnown = Number(EmployeeInfo?.PK) > 0;
  const place = HideStoreInfo ? [isEmployeeKnown && EmployeeInfo?.NameLFM] : [data.StoreLongName, addressLine(data)];
  return [
    DisplayEmployeeName && EmployeeInfo?.NameLFM,
    ...place,
    jobLine(data),
    payLine(data),
    attributeLine(data),
    IsHourglass && JobInfo?.JobStatusReason,
    EvidenceAllowedText && html`<span class=${isCompleted ? 'error' : nothing}>${EvidenceAllowedText}</span>`,
  ];
}

function mileageLine(data: CardData) {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  if (!data.MileageApprovable) {
    return html`<strong class="error">${texts.Template_Travel_txtBlock_CalculationsPendingText}</strong>`;
  }
  const { DisplayDistanceComputed, DisplayNetDistance, DisplayMileageRate, DisplayMileagePayrollDate } = data;
  return line(DisplayDistanceComputed, DisplayNetDistance, DisplayMileageRate, inRed(DisplayMileagePayrollDate));
}

const tick = (label: string, isTicked?: boolean) =>
  html`<label><input type="checkbox" disabled .checked=${Boolean(isTicked)}> ${label}</label>`;

function commuteLine({ Drove, Commute, CommuteOverrideReasonDescription: reason }: CardData) {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  return html`
    ${tick(texts.Template_Travel_txtBlock_DroveText, Drove)}
    ${tick(texts.Template_Travel_txtBlock_CommuteText + (reason ? `: ${reason}` : ''), Commute)}`;
}

function travelLines(data: CardData): Line[] {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  return [
    data.DisplayActivity,
    payLine(data),
    mileageLine(data),
    texts.Template_Travel_txtBlock_FromText + (data.FromAddress?.OwnerContactName ?? ''),
    texts.Template_Travel_txtBlock_ToText + (data.ToAddress?.OwnerContactName ?? ''),
    data.ShowCommuteInfo && commuteLine(data),
  ];
}

const timeOffLines = (data: CardData): Line[] => [data.Activity, data.Description, line(...dates(data))];

const linesByType: Record<string, (data: CardData, options: CardOptions) => Line[]> = {
  Assignment: assignmentLines,
  Travel: travelLines,
  TimeOff: timeOffLines,
  Unavailability: timeOffLines,
  Time: data => [data.Activity, payLine(data)],
  Opportunity: data => [
    data.StoreLongName,
    addressLine(data),
    jobLine(data),
    line(...dates(data), data.DisplayPay),
    attributeLine(data),
    data.IsHourglass && data.JobInfo?.JobStatusReason,
  ],
};

/** Neither a link in the text nor the end of a selection is a tap on the card; keys (without a count) always are. */
const isTap = ({ target, detail }: MouseEvent) =>
  !(target as Element).closest('a') && (detail === 0 || getSelection()?.isCollapsed !== false);

function textBlock(lines: Line[], onContent?: () => void) {
  const drawn = lines.map((line, index) =>
    onContent && index === 0
      ? html`<button class="line" aria-haspopup="dialog">${line}</button>`
      : html`<div class="line">${line}</div>`,
  );
  if (!onContent) return html`<div class="tccContent">${drawn}</div>`;
  return html`<div class="tccContent" @click=${(event: MouseEvent) => isTap(event) && onContent()}>${drawn}</div>`;
}

/** What a tap on the picture opens. */
function openedBy(type: string) {
  const { CallReport, Admin, Unavailable } = LocalizedStrings.MobileClient_Literals;
  const names: Record<string, string> = {
    Assignment: CallReport,
    Travel: LocalizedStrings.Strings_Travel.Activity_TravelText,
    Time: Admin,
    Opportunity: LocalizedStrings.DesktopClient_Views.Opportunity_Exception_HeaderText,
  };
  return names[type] ?? Unavailable;
}

/** The picture itself is described in the web service's own words, which are English: they only add how things stand. */
function picture({ Type, BitmapName }: CardData, onIcon?: () => void) {
  const drawn = bitmap(BitmapName);
  if (!onIcon || drawn === nothing) return drawn;
  return html`
    <button class="tccIcon" aria-label=${openedBy(Type)} aria-description=${bitmapText(BitmapName)} @click=${onIcon}>
      ${drawn}
    </button>`;
}

/** Tells at a glance which time record an action or list entry is about. */
export function summaryCard(model: { getTemplateData(): object }, options: CardOptions = {}) {
  const data = model.getTemplateData() as CardData;
  const lines = linesByType[data.Type]?.(data, options).filter(Boolean);
  if (!lines) return nothing;
  return html`
    <div class=${options.DisplayStoreNameLite ? 'tcc lite' : 'tcc'}>
      ${picture(data, options.onIcon)}
      ${textBlock(lines, options.onContent)}
    </div>`;
}
