import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import type { StoreJobAssignment } from '../../models/assignment-data';
import type { AttributeModel } from '../../models/attribute';
import type { JobInfo } from '../../models/information';
import { LocalizedStrings } from '../../nls/localized-strings';
import { fact } from '../common/fact';
import { icon } from '../common/icon';
import { outsideLink } from '../common/outside-link';
import { placeLink } from '../common/place-link';
import { summaryCard } from '../common/tcc';
import type { MoreInfoView } from './more-info';

type Shown = 'Address' | 'StorePhoneNumber' | 'Activity' | 'Coworkers' | 'DistrictInfo' | 'ReimbursementRate';
type Pay = 'DisplayPay' | 'DisplayAdminPay' | 'DisplayTravelPay';
type Details = Partial<
  Pick<StoreJobAssignment, Shown | Pay> & { JobInfo: Partial<JobInfo>; HasReimbursementRate: boolean }
>;

const textsOfDetails = () => LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];

const line = (content: unknown) => (content ? html`<span class="line">${content}</span>` : nothing);

const phone = (number?: string) => number && outsideLink(`tel:${number}`, number);
const mail = (address?: string) => line(address && outsideLink(`mailto:${address}`, address));

/** Each list of facts stands a little apart from the one above. */
const section = (title: string, ...lists: unknown[]) =>
  html`<section class="card padded"><h2>${title}</h2>${lists.map(facts => html`<dl>${facts}</dl>`)}</section>`;

function store({ contacts }: MoreInfoView, { Address, StorePhoneNumber }: Details) {
  const texts = textsOfDetails();
  const address = Address?.FullAddressSingleLine;
  const shownContacts = contacts.map(
    ({ PersonNameLFMNT, Phone, EAddress }) =>
      html`<div class="contact">${line(PersonNameLFMNT)} ${line(phone(Phone))} ${mail(EAddress)}</div>`,
  );
  return section(texts.Template_AssignmentInfo_TextBlock_StoreDetail, [
    fact(
      texts.Template_AssignmentInfo_TextBlock_StoreAddress,
      address ? outsideLink(placeLink(Address), address) : nothing,
    ),
    fact(texts.Template_AssignmentInfo_TextBlock_StorePhone, phone(StorePhoneNumber)),
    fact(texts.Template_AssignmentInfo_TextBlock_StoreContact, shownContacts),
  ]);
}

const LINKS = /(<a\s.*?<\/a>)/is;

/** Of the markup in a value only links mean something; the rest is what somebody has typed. */
const withLinks = (value: string) => value.split(LINKS).map((piece, index) => (index % 2 ? markup(piece) : piece));

function attributeFact(page: MoreInfoView, attribute: AttributeModel) {
  const { Attribute, ValueString, AllowView, AllowEdit } = attribute.attributes;
  if (!AllowView || !(AllowEdit || ValueString?.trim())) return nothing;
  const { Colon, Edit } = LocalizedStrings.MobileClient_Literals;
  const pencil = html`
    <button class="plain" aria-label="${Edit} ${Attribute}" @click=${() => page.edit(attribute)}>${icon('edit')}</button>`;
  return fact(Attribute + Colon, [withLinks(ValueString ?? ''), AllowEdit && page.isOnline ? pencil : nothing]);
}

function work(page: MoreInfoView, { JobInfo: job, Activity, Coworkers }: Details) {
  const texts = textsOfDetails();
  const named = (...parts: (string | undefined)[]) => parts.join(' - ');
  const about = [
    fact(texts.Template_AssignmentInfo_TextBlock_ProjectIdDescription, named(job?.ProjectID, job?.ProjectDescription)),
    fact(texts.Template_AssignmentInfo_TextBlock_JobIdDescription, named(job?.JobID, job?.JobDescription)),
    fact(texts.Template_AssignmentInfo_TextBlock_AssignmentID, page.assignment.id),
    page.assignment.getAttributeModels().map(attribute => attributeFact(page, attribute)),
  ];
  return section(texts.Template_AssignmentInfo_TextBlock_OtherWorkInformation, about, [
    fact(texts.Template_AssignmentInfo_TextBlock_ActivityText, Activity),
    fact(texts.Template_AssignmentInfo_TextBlock_JobTitleTeamText, job?.Title),
    fact(texts.Template_AssignmentInfo_TextBlock_CoWorkersTeamText, Coworkers),
  ]);
}

function organisation({ DistrictInfo }: Details) {
  const units = DistrictInfo ?? {};
  const texts = textsOfDetails();
  const unit = (name: string, manager: string) => (units[name] ? `${units[name]}; ${units[manager] ?? ''}` : '');
  return section(texts.Template_AssignmentInfo_TextBlock_OrganizationInformation, [
    fact(texts.Template_AssignmentInfo_TextBlock_TeamText, unit('Team', 'TeamManager')),
    fact(texts.Template_AssignmentInfo_TextBlock_RegionText, unit('Region', 'RegionalManager')),
    fact(texts.Template_AssignmentInfo_TextBlock_BranchText, unit('Branch', 'BranchManager')),
    fact(texts.Template_AssignmentInfo_TextBlock_DistrictText, [
      unit('District', 'DistrictManager'),
      line(phone(units.DistrictManagerPhone)),
      mail(units.DistrictManagerEmail),
    ]),
  ]);
}

function compensation(details: Details) {
  const texts = textsOfDetails();
  return section(texts.Template_AssignmentInfo_TextBlock_CompensationInfoText, [
    fact(texts.Template_AssignmentInfo_TextBlock_StoreJobText, details.DisplayPay),
    fact(texts.Template_AssignmentInfo_TextBlock_AdminTimeText, details.DisplayAdminPay),
    fact(texts.Template_AssignmentInfo_TextBlock_TravelText, details.DisplayTravelPay),
    details.HasReimbursementRate
      ? fact(texts.Template_AssignmentInfo_TextBlock_ExpenseReimbursementText, details.ReimbursementRate)
      : nothing,
  ]);
}

export default (page: MoreInfoView) => {
  const details = page.model.getTemplateData() as Details;
  return html`
    <main class="more-info">
      <section class="card padded">${summaryCard(page.model, { DisplayStoreNameLite: true })}</section>
      ${store(page, details)} ${work(page, details)} ${organisation(details)} ${compensation(details)}
    </main>
    <footer class="actions">
      <button class="main" @click=${page.done}>${LocalizedStrings.MobileClient_Literals.Done}</button>
    </footer>`;
};
