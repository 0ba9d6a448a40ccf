import { path } from '../lib/address';
import { clock } from '../lib/clock';
import type { FailedResponse } from '../lib/http';
import { DataRecord } from '../lib/record';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import { application } from '../services/application';
import { type AskOptions, ask } from '../services/ask';
import { extractServerErrorMessageText, reportServerError } from '../services/server-errors';
import { callService } from '../services/web-service';
import type { SJAModel } from './assignment';
import { cardActivationAllowed, cardManagementAllowed, rampCardActivationAllowed } from './card-rules';
import type { CardTransaction } from './card-transactions';
import {
  attributesOf,
  type Card,
  type CardActivation,
  type CardStatusReply,
  type CardStatusRequest,
  cardInfo,
  cardOf,
  NO_STATUS,
  newCard,
  outcomeOf,
  unusedCards,
  withoutPendingRequests,
} from './purchase-card';
import { errorMessage } from './validation-message';

interface RampReply {
  SaveSucceeded?: boolean;
  CardDisplayName?: string;
  ErrorMessage?: string;
}

interface TransactionFetch {
  /** Nobody is told of the change. */
  restrict?: boolean;
  showLoadingPrompt?: boolean;
  /** After a failure the user cannot go on here. */
  goesBack?: boolean;
}

const POLL_MS = 2000;
const CARD_DIGITS = 16;
const RAMP_UNDER_WAY = { RampCardStatus: 'Processing', RampCardErrorMessage: null } as const;

const logFunction = (name: string, detail: string) =>
  reportAppActionLog(ActionLevel.function, ['Function', 'CardActivationModel', name], detail);

/** The purchase cards of one assignment. Requests under way go on when their page is left. */
export class CardActivationModel extends DataRecord<CardActivation> {
  /** For data of an earlier run or page; a copy of a living record takes its data as it is. */
  static parse = withoutPendingRequests;

  /** The assignment that holds the cards, which names itself here. */
  declare sjaModel: SJAModel;

  protected override defaults() {
    return unusedCards();
  }

  cardManagementAllowed() {
    return cardManagementAllowed(this.sjaModel);
  }

  cardActivationAllowed() {
    return cardActivationAllowed(this.sjaModel, clock.now());
  }

  rampCardActivationAllowed() {
    return rampCardActivationAllowed(this.sjaModel);
  }

  getCurrentCardInfo() {
    const Type = this.get('CurrentCardType');
    const ShowBalance = Boolean(this.sjaModel.get('JobInfo')?.get('ShowCardBalance'));
    return { ...cardInfo(cardOf(Type, this.attributes)), Type, ShowBalance };
  }

  getCurrentCardManagementHeader() {
    const texts = LocalizedStrings.MobileClient_Views;
    return this.get('CurrentCardType') === 'Product'
      ? texts.CardManagementView_ProductCard_HeaderText
      : texts.CardManagementView_SupplyCard_HeaderText;
  }

  validateCardDigits(cardDigits: string) {
    const CardDigits = String(cardDigits ?? '').replace(/[^0-9]/g, '');
    const ValidateSucceeded = CardDigits.length === CARD_DIGITS;
    const text = LocalizedStrings.MobileClient_Views.CardEntryView_CardValidation_Text;
    const ValidationMessages = ValidateSucceeded ? [] : [errorMessage('CardActivation', text)];
    return { ValidateSucceeded, ValidationMessages, CardDigits };
  }

  /** One card often serves both purposes, so the other one takes the number too while it has no status. */
  setCurrentCardDigits(cardDigits: string) {
    const type = this.get('CurrentCardType');
    const other = type === 'Product' ? 'Supply' : 'Product';
    const card = newCard(cardDigits);
    const isOtherFree = this.get(`${other}CardStatus`) == null;
    this.set({ ...attributesOf(type, card), ...(isOtherFree && attributesOf(other, card)) });
  }

  /** True once the list is up to date; a failure is told to the user. */
  async fetchCardTransactions({ restrict, showLoadingPrompt, goesBack }: TransactionFetch = {}) {
    const request = () => callService('GET', path`cardmanagement/${this.sjaModel.id}/transactions/`);
    const answer = await ask(request, {
      ...this.#failure('fetchCardTransactions', 'An error occurred while trying to fetch the card transactions.'),
      isQuiet: !showLoadingPrompt,
      goesBack,
    });
    if (answer) this.#takeTransactions((answer as { CardTransactions: CardTransaction[] }).CardTransactions, restrict);
    return answer !== undefined;
  }

  #takeTransactions(transactions: CardTransaction[], silent = false) {
    const held = this.sjaModel.get('CardTransactions');
    if (held) return held.renew(transactions, silent);
    const received: object = { CardTransactions: transactions, CardActivation: this }; // without its cards it would get new ones
    this.sjaModel.merge(received, { received: true, silent });
  }

  /** True once status and transactions are there. */
  async refreshCurrentCard() {
    const request = this.#statusRequest();
    this.#setCard(request, { Loading: true });
    const reply = await ask(
      () => this.#ask('refreshCurrentCard', 'getstatus', request),
      this.#failure('refreshCurrentCard', 'An error occurred while trying to get the card status.'),
    );
    const isDone = reply !== undefined && (await this.fetchCardTransactions());
    this.#setCard(request, isDone ? outcomeOf(reply) : { Loading: false });
    return isDone;
  }

  async activateCurrentCard() {
    const request = this.#statusRequest();
    this.#setCard(request, { Loading: true, Status: 'Processing', StatusReason: null });
    const reply = await ask(
      () => this.#activate(request),
      this.#failure('activateCurrentCard', 'An error occurred while trying to activate the card.'),
    );
    this.#setCard(request, reply ? outcomeOf(reply) : { Loading: false, ...NO_STATUS });
  }

  /** Asks again for as long as the web service is busy with the card. */
  async #activate(request: CardStatusRequest) {
    let reply = await this.#ask('activateCurrentCard', 'activate', request);
    while (reply.Status === 'Processing') {
      await clock.wait(POLL_MS);
      reply = await this.#ask('activateCurrentCard', 'getstatus', request);
    }
    return reply;
  }

  /** The card and its number as they are now, whatever the user turns to meanwhile. */
  #statusRequest(): CardStatusRequest {
    const CardType = this.get('CurrentCardType');
    return { CardDigits: this.get(`${CardType}CardDigits`), CardType };
  }

  /** Tells of the number that was asked about, and of none that the user has entered since. */
  #setCard({ CardType, CardDigits }: CardStatusRequest, card: Partial<Card>) {
    if (this.get(`${CardType}CardDigits`) === CardDigits) this.set(attributesOf(CardType, card));
  }

  async #ask(operation: string, what: 'activate' | 'getstatus', body: CardStatusRequest) {
    const answer = await callService('POST', path`cardmanagement/${this.sjaModel.id}/${what}/`, { body });
    const reply = answer as CardStatusReply;
    const outcome = `Status: ${reply.Status ?? ''} StatusReason: ${reply.StatusReason ?? ''}.`;
    logFunction(operation, `${this.#place} Current Card Type: ${body.CardType} ${outcome}`);
    return reply;
  }

  get #place() {
    return `CallReportNo = ${this.sjaModel.get('StoreJobNo')} SJANo = ${this.sjaModel.id}`;
  }

  #failure(name: string, whatHappened: string): AskOptions {
    const objectName = `CardActivationModel (${name})`;
    return { objectName, data: `SJA: ${this.sjaModel.id}`, whatHappened, isQuiet: true };
  }

  checkAndActivateRampCard() {
    if (this.rampCardActivationAllowed()) void this.activateRampCard();
  }

  async retryActivateRampCard() {
    this.set(RAMP_UNDER_WAY);
    await clock.wait(POLL_MS);
    await this.activateRampCard();
  }

  async activateRampCard() {
    logFunction('activateRampCard', this.#place);
    this.set(RAMP_UNDER_WAY);
    try {
      const answer = await callService('POST', path`cardmanagement/ramp/${this.sjaModel.id}/activate/`);
      this.#takeRampReply((answer ?? {}) as RampReply);
    } catch (error) {
      this.#failRamp(error as FailedResponse);
    }
  }

  #takeRampReply({ SaveSucceeded, CardDisplayName, ErrorMessage }: RampReply) {
    if (SaveSucceeded === true) {
      this.set({ RampCardStatus: 'Active', RampCardDisplayName: CardDisplayName, RampCardErrorMessage: null });
      logFunction('activateRampCard_success', `${this.#place} CardDisplayName = ${CardDisplayName ?? ''}`);
    } else {
      this.set({ RampCardStatus: 'Failed', RampCardDisplayName: null, RampCardErrorMessage: ErrorMessage });
      logFunction('activateRampCard_fail', `${this.#place} ErrorMessage = ${ErrorMessage ?? ''}`);
    }
  }

  /** No message interrupts the work that the card was requested for; its entry on the page tells the reason. */
  #failRamp(failure: FailedResponse) {
    if (failure.status === 401) return application.Authenticator.authenticate(() => void this.activateRampCard());
    failure.forbiddenResponseHandled = true; // a card that is refused must not lead away from the work just started
    const whatHappened = 'An error occurred while trying to activate a Ramp card.';
    reportServerError(failure, 'CardActivationModel (activateRampCard)', `SJA: ${this.sjaModel.id}`, whatHappened);
    const { headerText, messageText } = extractServerErrorMessageText(failure);
    const RampCardErrorMessage = [headerText, messageText].filter(Boolean).join(': ');
    this.set({ RampCardStatus: 'Failed', RampCardErrorMessage });
  }
}
