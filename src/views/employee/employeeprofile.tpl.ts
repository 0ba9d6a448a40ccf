/*
 * Turns a profile view into lit-html markup, one small function per section, all put together by
 * the default export. The functions read the employee's attributes from the view's model and ask
 * the view what the user may see, so no permission is looked up here. Buttons hand control back to
 * methods of the view, which change its state and draw again. Sections that do not apply yield
 * `nothing`, and some keep their heading or label while the value is withheld.
 */
import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import type { AttributeModel } from '../../models/attribute';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDateTime } from '../../services/format';
import { fact } from '../common/fact';
import { icon } from '../common/icon';
import { outsideLink } from '../common/outside-link';
import { placeLink } from '../common/place-link';
import { locationIcon } from '../worktime/location-icon';
import type { EmployeeProfileView } from './employeeprofile';

const SHOWN_DISTRICTS = 5;

/**
 * A missing date becomes '' instead of reaching the formatter.
 */
const showDateTime = (value?: string | null) => (value ? FormatDateTime(value) : '');

/**
 * Without a number the whole row goes, label included, unlike an e-mail row, which is still made
 * when its address is empty.
 */
const phone = (label: string, number?: string) =>
  number ? fact(label, outsideLink(`tel:${number}`, number)) : nothing;

const mail = (label: string, address = '') => fact(label, address && outsideLink(`mailto:${address}`, address));

/**
 * Needs PrimaryAddress to be set, as it is taken apart without a check; the caller tests for it
 * first.
 */
function homeAddress({ model }: EmployeeProfileView) {
  const address = model.get('PrimaryAddress');
  const { Address1, Address2, Address3, City, State, PostalCode } = address;
  // Keeps three entries even when some are empty, because the map link is built from all of them,
  // while the visible text drops the gaps.
  const lines = [Address1, Address2, Address3].map(line => line ?? '');
  // The first line stays even when empty, later ones only when filled. '1 Elm St', '' and 'Flat 2'
  // in Ely, OH 43907 show as three lines: '1 Elm St', 'Flat 2', 'Ely OH 43907'.
  const shown = [lines[0], ...lines.slice(1).filter(Boolean), [City, State, PostalCode].join(' ')];
  return outsideLink(
    placeLink(address, lines),
    shown.map(line => html`<span class="line">${line}</span>`),
  );
}

function personal(profile: EmployeeProfileView) {
  const texts = timeTexts();
  const { NameFML, PrimaryAddress, PrimaryEAddress, HomePhone, MobilePhone, OfficePhone } = profile.model.attributes;
  // Put together for any user, but placed in the markup below only with the right to see phones.
  const phones = [
    phone(texts.dlg_PersonalProfile_lblHomeContent, HomePhone),
    phone(texts.dlg_PersonalProfile_lblMobileContent, MobilePhone),
    phone(texts.dlg_PersonalProfile_lblOfficeContent, OfficePhone),
  ];
  return html`
    <h2>${texts.dlg_PersonalProfile_lblPersonalInformation_Text}</h2>
    <dl>
      ${fact(texts.dlg_PersonalProfile_lblNameContent, NameFML)}
      ${
        PrimaryAddress && profile.maySee('ViewPersonAddress')
          ? fact(texts.dlg_PersonalProfile_lblAddressContent, homeAddress(profile))
          : nothing
      }
      ${profile.maySee('ViewPersonPhone') ? phones : nothing}
      ${
        PrimaryEAddress && profile.maySee('ViewPersonEAddress')
          ? mail(texts.dlg_PersonalProfile_lblEmailContent, PrimaryEAddress.EAddress)
          : nothing
      }
    </dl>`;
}

/**
 * Six districts show as five and a button to unfold the rest; exactly five show without a button.
 * Once unfolded, the same button folds them again.
 */
function districts(profile: EmployeeProfileView) {
  const all = profile.model.get('DistrictForDisplay') ?? [];
  const { areAllDistrictsShown } = profile;
  const shown = areAllDistrictsShown ? all : all.slice(0, SHOWN_DISTRICTS);
  // The button's text is looked up by a key put together from the current state, ending in Less
  // when unfolded and in More otherwise, so both strings have to exist under those names.
  return html`
    ${shown.map(({ No, District }) => html`<span class="line district">${No} - ${District}</span>`)}
    ${
      all.length > SHOWN_DISTRICTS
        ? html`<button class="plain" @click=${profile.toggleDistricts}>${LocalizedStrings.MobileClient_Views[`EmployeeProfileView_Show${areAllDistrictsShown ? 'Less' : 'More'}`]}</button>`
        : nothing
    }`;
}

function attributeRow(profile: EmployeeProfileView, attribute: AttributeModel) {
  const { Attribute, ValueString, AllowView, AllowEdit } = attribute.attributes;
  const { Colon, Edit } = LocalizedStrings.MobileClient_Literals;
  // A row needs permission to view, a name that is not blank, and either a value or the right to
  // edit. An empty but editable attribute therefore shows, so that it can be filled in; an empty
  // one that cannot be edited is dropped.
  if (!AllowView || !Attribute?.trim() || !(AllowEdit || ValueString?.trim())) return nothing;
  const pencil = html`
    <button class="plain" aria-label="${Edit} ${Attribute}" @click=${() => profile.editAttribute(attribute)}>
      ${icon('edit')}
    </button>`;
  // The value may hold formatting, so it goes through markup() instead of being bound as plain
  // text. The edit button also needs a connection.
  return fact(Attribute + Colon, html`${markup(ValueString)}${AllowEdit && profile.isOnline ? pencil : nothing}`);
}

function manager({ model }: EmployeeProfileView) {
  const texts = timeTexts();
  const { PK, NameFML, Title, Email } = model.get('HRManager') ?? {};
  // Takes a non-empty string as key: '17' gives the manager's block, while a numeric 17 or no
  // manager at all gives nothing.
  if (!PK || typeof PK !== 'string') return nothing;
  return html`
    <h3>${texts.dlg_PersonalProfile_lblManagerHeaderContent}</h3>
    <dl>
      ${fact(texts.dlg_PersonalProfile_lblManagerNameContent, NameFML)}
      ${fact(texts.dlg_PersonalProfile_lblManagerJobTitleContent, Title)}
      ${mail(texts.dlg_PersonalProfile_lblManagerEmail, Email)}
    </dl>`;
}

/**
 * Rows follow a fixed order, which is why the right to view employee info is applied in three
 * places: payroll, districts, home store and attributes stand between and have conditions of their
 * own. The districts row keeps its label when the right is missing and loses only the value.
 * Attributes are filtered one by one through their own flags.
 */
function work(profile: EmployeeProfileView) {
  const texts = timeTexts();
  const { EmployeeID, Title, PayrollID, DeptID, HomeStore, EmployeeAttributes } = profile.model.attributes;
  const { dlg_PersonalProfile_lblDepartmentContent } = LocalizedStrings.DesktopClient_Views;
  const mayViewInfo = profile.maySee('ViewEmployeeInfo');
  return html`
    <h2>${texts.dlg_PersonalProfile_lblWorkInformation_Text}</h2>
    <dl>
      ${
        mayViewInfo
          ? [
              fact(texts.dlg_PersonalProfile_lblEmployeeIDContent, EmployeeID),
              fact(texts.dlg_PersonalProfile_lblJobTitleContent, Title),
            ]
          : nothing
      }
      ${profile.maySeePayroll ? fact(texts.dlg_PersonalProfile_lblPayrollIDContent, PayrollID) : nothing}
      ${mayViewInfo ? fact(dlg_PersonalProfile_lblDepartmentContent, DeptID) : nothing}
      ${fact(
        texts.dlg_PersonalProfile_lblDistrictsContent,
        profile.maySee('ViewOtherFields') ? districts(profile) : nothing,
      )}
      ${
        profile.maySee('ViewHomeStore')
          ? fact(texts.dlg_PersonalProfile_lblHomeStoreContent, HomeStore?.DisplayHomeStore)
          : nothing
      }
      ${EmployeeAttributes?.models.map(attribute => attributeRow(profile, attribute))}
    </dl>
    ${mayViewInfo ? manager(profile) : nothing}`;
}

function notes(profile: EmployeeProfileView) {
  const texts = timeTexts();
  // Tested before any markup, so neither heading nor text of the notes reaches the page for
  // somebody who may not read them.
  if (!profile.areNotesShown) return nothing;
  return html`
    <section>
      <h2>${texts.dlg_PersonalProfile_lblEmployeeNotes_Text}</h2>
      <p>${profile.model.get('EmployeeNotes')}</p>
      ${
        profile.mayManageNotes
          ? html`<button @click=${profile.manageNotes}>${texts.dlg_PersonalProfile_btnManageNotes_Content}</button>`
          : nothing
      }
    </section>`;
}

function lastLogin(profile: EmployeeProfileView) {
  const texts = timeTexts();
  // Offline the whole section is gone. Online the heading is there for everybody, and only the
  // date and the button depend on the right.
  if (!profile.isOnline) return nothing;
  return html`
    <section>
      <h2>${texts.dlg_PersonalProfile_lblLastLoginInformations_Text}</h2>
      ${
        profile.maySee('ViewEmployeeInfo')
          ? html`
            <dl>${fact(texts.dlg_PersonalProfile_lblDateAndTime_Content, showDateTime(profile.model.get('LastLoginDateTime')))}</dl>
            <button @click=${profile.openLoginInfo}>${texts.dlg_PersonalProfile_btnMoreLoginInfo_Content}</button>`
          : nothing
      }
    </section>`;
}

function standing({ model }: EmployeeProfileView) {
  const texts = timeTexts();
  // Used twice: as the company's own hours and as the fallback for the employee's. The fallback
  // uses ||, so '' gives way as well as null.
  const company = model.get('DisplayCompanyStandardHours');
  return html`
    <dl>
      ${fact(texts.dlg_PersonalProfile_lblStatusContent, model.get('Status'))}
      ${fact(texts.dlg_PersonalProfile_lblClassificationContent, model.get('EmploymentStatus'))}
    </dl>
    <h3>${texts.dlg_PersonalProfile_lblStandardHoursHeaderContent}</h3>
    <dl>
      ${fact(texts.dlg_PersonalProfile_lblCompanyStandardHoursContent, company)}
      ${fact(
        texts.dlg_PersonalProfile_lblEmployeeStandardHoursContent,
        model.get('DisplayEmployeeStandardHours') || company,
      )}
    </dl>`;
}

function preferences(profile: EmployeeProfileView) {
  const texts = timeTexts();
  const { ShowMaxTravelDistance, MaxTravelDistance } = profile.model.attributes;
  // Only null or undefined means no limit; a distance of 0 is passed on as 0.
  const distance = MaxTravelDistance ?? texts.dlg_PersonalProfile_lblNoLimitContent;
  return html`
    <h2>${texts.dlg_PersonalProfile_lblStatusAndPreferences_Text}</h2>
    ${profile.maySee('ViewEmployeeInfo') ? standing(profile) : nothing}
    ${
      ShowMaxTravelDistance
        ? html`<dl>${fact(texts.dlg_PersonalProfile_lblMaxTravelDistanceContent, distance)}</dl>`
        : nothing
    }
    ${
      profile.mayEditAvailability
        ? html`<button @click=${profile.editAvailability}>${LocalizedStrings.MobileClient_Literals.EmployeeAvailability}</button>`
        : nothing
    }`;
}

function skills(profile: EmployeeProfileView) {
  const texts = timeTexts();
  // A profile without skills gives an empty list, and the button to manage them is still offered.
  const groups = profile.model.get('SkillsForDisplay') ?? [];
  return html`
    <h2>${texts.dlg_PersonalProfile_lblSkills_Text}</h2>
    <dl>${groups.map(({ Category, Skills }) => fact(`${Category}:`, Skills))}</dl>
    <button @click=${profile.manageSkills}>${texts.dlg_PersonalProfile_btnManageSkills_Content}</button>`;
}

function locationCollection(profile: EmployeeProfileView) {
  const texts = timeTexts();
  const { GeoLocOptInMethod: method, GeoLocOptInDateTime: optedIn } = profile.model.attributes;
  const isChosen = method === 'Employee Opt In';
  // Requires that collection is allowed for this employee and that the method is one of exactly
  // two texts. Any other method, or none, hides the section.
  if (!profile.model.GeoLocCollectionAllowed() || !(isChosen || method === 'Admin Opt In')) return nothing;
  // State and button text are chosen as a pair so that they cannot disagree: with a date, opted in
  // beside the offer to opt out; with null, the reverse. Under the admin's method neither is used
  // and a fixed sentence appears instead.
  const [state, choice] = optedIn
    ? [texts.dlg_PersonalProfile_lblOptedIn_Content, texts.dlg_PersonalProfile_btnOptedInOut_OptOut_Content]
    : [texts.dlg_PersonalProfile_lblOptedOut_Content, texts.dlg_PersonalProfile_btnOptedInOut_OptIn_Content];
  return html`
    <section>
      <h2>${texts.dlg_PersonalProfile_lblGeolocationDataCollection_Text}</h2>
      ${
        isChosen
          ? html`
            <dl>${fact(state, showDateTime(optedIn))}</dl>
            <button @click=${profile.optInOrOut}>${locationIcon('punchwithlocation')}${choice}</button>`
          : html`<p>${texts.dlg_PersonalProfile_lblAdminOptedIn_Content}</p>`
      }
    </section>`;
}

export default (profile: EmployeeProfileView) => {
  // The statistics come as an element owned by their own view; it is placed here as it is, so
  // drawing the profile again does not rebuild it.
  const content = html`
    <div class="employee-profile">
      <section>${personal(profile)}</section>
      <section>${work(profile)}</section>
      ${notes(profile)}
      ${lastLogin(profile)}
      <section>${preferences(profile)}</section>
      <section>${skills(profile)}</section>
      ${locationCollection(profile)}
      ${profile.stats ? html`<section>${profile.stats.el}</section>` : nothing}
    </div>`;
  // On a page the content brings its own main element and card; in a popup the dialog already
  // provides the surroundings.
  return profile.isDialog ? content : html`<main><div class="card">${content}</div></main>`;
};
