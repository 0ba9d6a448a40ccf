import { hasInternetConnection } from '../../device/network';
import { IsAndroid, IsAndroidLegacy, IsIOS, IsPrivateMode, isApp } from '../../device/platform';
import { token } from '../../device/push';
import { sameKey } from '../../lib/address';
import type { FailedResponse } from '../../lib/http';
import { AppModel, type AppState, NO_SHOWN_EMPLOYEE, NO_VIEW } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { isOwnWork, tellOthersWork } from '../../offline/own-work';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatOffsetDateTime, format } from '../../services/format';
import { decorateExternalHyperlinks } from '../../services/links';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { callService } from '../../services/web-service';
import { PageView } from '../common/page';
import template from './login.tpl';
import './login.css';

interface LoginAnswer {
  Authenticated: boolean;
  FailureReason: number | string;
  SessionID: string;
  EmployeeNo: number;
  RDUserNo: number;
  AppSessionNo: number;
  TimeInterval: number;
  NewVersionAvailable: boolean;
  ShortDatePattern: string;
  LongDatePattern: string;
  RequiredCallReportsOnLogin: number[];
  /** JSON texts of names and values. */
  Features: string;
  Permissions: string;
  UserSettings: string;
}

const FORGOT_PASSWORD_CALL = 'javascript:forgotPassword()';
const OTHER_USER_LOGGED_IN = 108;
const PASSWORD_EXPIRED = 102;

/** Asked for and told anew after each login. */
const FRESH_STATE: Partial<AppState> = {
  IsEncourageMessageLoaded: false,
  IsAllowedToSeeOtherEmployees: null,
  OpportunityThresholdWarningDisplayed: false,
  calendarScrollPos: '',
  CommuteOverrideReasons: null,
  States: null,
};

/** Calendars and lists begin anew too, unless a page that stands on them waits behind the login. */
const FRESH_VIEW: Partial<AppState> = {
  ...NO_VIEW,
  ...FRESH_STATE,
  SelectedTab: '',
  ...Object.fromEntries(
    ['Overdue', 'Schedule', 'Unscheduled', 'Opportunity', 'Store'].flatMap(list => [
      [`${list}_selectedJobNo`, null],
      [`${list}_selectedSortID`, null],
    ]),
  ),
};

/** New travel and time off are for the employee whose calendar led there, whom a reloaded page does not name. */
const isEntryOfShownEmployee = () => /^#(travel|addresssearch|timeoff)\b/.test(location.hash);

function viewAfterLogin(isSameUser: boolean) {
  if (pages.authenticateView) return FRESH_STATE; // another user has no page to come back to
  return isSameUser && isEntryOfShownEmployee() ? FRESH_VIEW : { ...FRESH_VIEW, ...NO_SHOWN_EMPLOYEE };
}

function deviceInfo() {
  if (!isApp()) return '';
  if (IsAndroid()) return IsAndroidLegacy() ? 'AndroidLegacy' : 'Android';
  return IsIOS() ? 'iOS' : 'Unknown';
}

async function keepAnswer(answer: LoginAnswer, username: string) {
  const { SessionID, TimeInterval, ShortDatePattern, LongDatePattern, AppSessionNo, RDUserNo } = answer;
  const lastUser = UserModel.get('RDUserNo');
  application.Authenticator.userChanges(lastUser, RDUserNo);
  AppModel.set({
    SessionID,
    TimeInterval,
    ShortDatePattern,
    LongDatePattern,
    AppSessionNo,
    RDUserNo,
    PromptForNewVersion: answer.NewVersionAvailable,
    Features: JSON.parse(answer.Features),
    LastUsername: username,
    ...viewAfterLogin(sameKey(lastUser, RDUserNo)),
  });
  UserModel.set({
    RDUserNo,
    Permissions: JSON.parse(answer.Permissions),
    UserSettings: JSON.parse(answer.UserSettings),
    RequiredCallReportsOnLogin: answer.RequiredCallReportsOnLogin,
  });
  await Promise.all([AppModel.write(), UserModel.write()]);
}

/** Also called by links in texts of the firm, where it keeps the accounts itself. */
async function forgotPassword() {
  const { ForgotPasswordDialog } = await import('./forgot-password');
  new ForgotPasswordDialog().show();
}

Object.assign(window, { forgotPassword });

export class LoginPage extends PageView {
  override headerConfig = { show: false };
  override panelDisabled = true;
  readonly isLogin = true;
  readonly lastUsername = AppModel.get('LastUsername') ?? '';
  errorMessage = '';
  isPasswordShown = false;
  #isLoggingIn = false;

  constructor(private readonly options: { suppressautofocus?: boolean } = {}) {
    super();
    decorateExternalHyperlinks(this.el);
  }

  render() {
    hideLoadingPrompt(); // what still waits on the page before must not cover this one
    this.draw(template(this));
    if (!this.options.suppressautofocus)
      setTimeout(() => this.#field(this.lastUsername ? 'password' : 'username').focus());
  }

  /** The firm's text either names a web address or asks for the popup. */
  get ownsPasswords() {
    return LocalizedStrings.MobileClient_Views.LoginView_ForgotPasswordURLText === FORGOT_PASSWORD_CALL;
  }

  askForPassword() {
    void forgotPassword();
  }

  togglePassword() {
    this.isPasswordShown = !this.isPasswordShown;
    this.draw(template(this));
  }

  displayErrorMessage(errorMessage: string) {
    this.errorMessage = errorMessage;
    this.draw(template(this));
  }

  submit(event: Event) {
    event.preventDefault();
    void this.login();
  }

  async login() {
    const { NoInternetConnection, Error_PrivacyMode } = LocalizedStrings.MobileClient_Main;
    if (this.#isLoggingIn) return;
    if (!hasInternetConnection()) {
      await MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, NoInternetConnection);
      return;
    }
    if (IsPrivateMode()) return this.displayErrorMessage(Error_PrivacyMode);
    this.#isLoggingIn = true;
    showLoadingPrompt(LocalizedStrings.MobileClient_Views.LoginView_Authenticating);
    try {
      await this.#authenticate(this.#field('username').value.trim(), this.#field('password').value.trim());
    } finally {
      this.#isLoggingIn = false;
    }
  }

  #field(name: 'username' | 'password') {
    return this.el.querySelector(`[name=${name}]`) as HTMLInputElement;
  }

  async #authenticate(Username: string, Password: string) {
    let answer: LoginAnswer;
    try {
      const body = {
        Username,
        Password,
        DeviceInfo: deviceInfo(),
        TokenID: isApp() ? await token() : '',
        ClientCulture: AppModel.get('Language'),
        ClientDateTimeOffset: FormatOffsetDateTime(),
      };
      answer = (await callService('POST', 'auth/', { body }).finally(hideLoadingPrompt)) as LoginAnswer;
    } catch (error) {
      return this.#tellFailedRequest(error as FailedResponse);
    }
    if (!answer.Authenticated) return this.#tellRefusal(Number(answer.FailureReason));
    // Else an earlier user's employee and offline work would come to light after the login, as this user's.
    await Promise.allSettled([AppModel.readLate(), UserModel.readLate()]);
    if (!isOwnWork(answer.RDUserNo)) return void (await tellOthersWork());
    await keepAnswer(answer, Username);
    if (answer.EmployeeNo > 0) return this.#fetchEmployee(answer.EmployeeNo);
    this.displayErrorMessage(LocalizedStrings.MobileClient_Main.InvalidEmployeeNumber);
  }

  async #fetchEmployee(PK: number) {
    showLoadingPrompt(LocalizedStrings.MobileClient_Views.LoginView_FetchingUserInfo);
    const employee = new EmployeeModel({ PK });
    const answer = await ask(() => employee.fetch().finally(hideLoadingPrompt), {
      objectName: 'Employee (login)',
      data: `Employee: ${PK}`,
      whatHappened: 'An error occurred while fetching Employee.',
      isAskedOnce: true, // the next login fetches the employee itself
      isQuiet: true,
    });
    if (!answer) return;
    UserModel.set('Employee', employee);
    EventDispatcher.trigger('loginSucceeded');
  }

  #tellFailedRequest({ status, statusText, body }: FailedResponse) {
    const { ContactingServerError_Text, ServerTimeout } = LocalizedStrings.MobileClient_Main;
    const isTooLate = statusText === 'timeout';
    if (status === 0 && !isTooLate) return this.displayErrorMessage(ContactingServerError_Text);
    this.displayErrorMessage(body?.ErrorMessage || `${status} - ${isTooLate ? ServerTimeout : statusText}`);
  }

  async #tellRefusal(reason: number) {
    const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
    const messages: Record<number, string> = {
      101: texts.LoginControl_msgAccountLockoutText,
      102: texts.LoginControl_msgADPasswordExpiredText,
      103: texts.LoginControl_msgADNoMatchingAccount,
      104: texts.LoginControl_msgAppCredentialsInvalid,
      105: texts.LoginControl_msgUnableLogText,
      106: texts.LoginControl_msgUserAccountInactive,
      107: texts.LoginControl_msgApplicationIsCurrentlyofflineText,
    };
    const changePassword = texts.LoginControl_ADPasswordExpired_URLRedirect;
    if (reason === PASSWORD_EXPIRED && changePassword)
      return location.replace(format(changePassword, encodeURIComponent(location.href)));
    if (reason === OTHER_USER_LOGGED_IN) return this.#offerOtherLogout();
    if (!messages[reason]) return this.displayErrorMessage(texts.LoginControl_msgUnableLogText);
    await MessageBox.tell(texts.LoginControl_msgTitleText, messages[reason]);
  }

  /** Ends the other user's session of this browser; the user then logs in again. */
  async #offerOtherLogout() {
    const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
    const isWanted = await MessageBox.confirm(
      texts.LoginControl_msgTitleText,
      texts.LoginControl_msgAlreadyLoggedInAsAnother,
    );
    if (!isWanted) return;
    showLoadingPrompt();
    await callService('DELETE', 'auth/').catch(() => undefined);
    hideLoadingPrompt();
  }
}
