import { sameKey } from '../../lib/address';
import { AddressModel } from '../../models/address';
import { AppModel } from '../../models/app';
import { placePeriod, toText } from '../../models/clock-time';
import type { Travel, TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import type { AskOptions } from '../../services/ask';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';

const ENDS = [
  {
    name: 'FromAddress',
    chosen: 'isUserSelectedFromAddress',
    proposedHome: 'IsFromHome',
    isHome: 'IsFromMyHome',
    title: 'From Address',
  },
  {
    name: 'ToAddress',
    chosen: 'isUserSelectedToAddress',
    proposedHome: 'IsToHome',
    isHome: 'IsToMyHome',
    title: 'To Address',
  },
] as const;
type End = (typeof ENDS)[number];

interface Proposal extends Partial<Record<End['name'], { PK: number } | null>> {
  IsFromHome: boolean;
  IsToHome: boolean;
}

/** Where an employee is likely to have travelled, by the work around that time. Only the latest times count. */
export class AddressProposal {
  readonly #proposal = new LatestRequest();
  readonly #addresses = { FromAddress: new LatestRequest(), ToAddress: new LatestRequest() };
  /** As last proposed: for corrected times it is often the same again. */
  readonly #former: Partial<Pick<Travel, End['name']>> = {};

  constructor(private readonly travel: TravelModel) {}

  get isRunning() {
    const { FromAddress, ToAddress } = this.#addresses;
    return [this.#proposal, FromAddress, ToAddress].some(request => request.isRunning);
  }

  /** Whatever is on its way is not wanted any more. */
  remove() {
    this.#proposal.remove();
    for (const { name } of ENDS) this.#addresses[name].remove();
  }

  /** However the request ends, nobody is paid for travel between the places of other times. */
  #forgetPlaces() {
    const { travel } = this;
    for (const { name, chosen } of ENDS) {
      const place = travel.get(name);
      if (travel[chosen] || !(Number(place?.id) > 0)) continue;
      this.#former[name] = place;
      travel.set(name, new AddressModel());
    }
  }

  async ask() {
    this.remove();
    const { travel } = this;
    const { BeginDate, BeginTime, EndTime, MileageLocked, EmployeeNo } = travel.attributes;
    const isWanted = !MileageLocked && ENDS.some(({ chosen }) => !travel[chosen]);
    if (!isWanted || !BeginDate || !BeginTime || !EndTime) return;
    this.#forgetPlaces();
    const { begin, end } = placePeriod(BeginDate, BeginTime, EndTime);
    const body = {
      BeginDateTime: toText(begin),
      EndDateTime: toText(end),
      EmployeeNo: EmployeeNo || AppModel.get('calendarEmployeeNo') || UserModel.get('Employee')?.id,
    };
    const whatHappened = 'An error occurred while selecting From/To Address from travel.';
    const request = () => callService('POST', 'travel/addresses/', { body });
    const failure = this.#failure('From/To Address (travelTimeChanged)', whatHappened);
    const proposal = (await this.#proposal.ask(request, failure)) as Proposal | undefined;
    if (!proposal) return;
    await Promise.all(ENDS.map(end => this.#take(end, proposal)));
  }

  #failure(objectName: string, whatHappened: string): AskOptions {
    return { objectName, data: `SJA: ${this.travel.get('ParentTimeNo')}`, whatHappened };
  }

  /**
   * The user may choose a place before the proposed one arrives. The same place as before, also where none is known for
   * the new times, leaves what the user has said about the commute.
   */
  async #take({ name, chosen, proposedHome, isHome, title }: End, proposal: Proposal) {
    const { travel } = this;
    const PK = proposal[name]?.PK;
    if (travel[chosen]) return;
    const former = this.#former[name];
    if (former && (!PK || sameKey(PK, former.id))) return void travel.set(name, former);
    if (!PK) return;
    const address = new AddressModel({ PK });
    const failure = this.#failure(`${title} (travelTimeChanged)`, `An error occurred while selecting ${name}.`);
    if (!(await this.#addresses[name].ask(() => address.fetch(), failure)) || travel[chosen]) return;
    travel.set({ [name]: address, [isHome]: proposal[proposedHome] });
    if (travel.get('IsMileageOrTimeLocked')) return;
    const { IsFromMyHome, IsToMyHome, FromAddress, ToAddress } = travel.attributes;
    const isHotel = FromAddress?.get('IsHotel') || ToAddress?.get('IsHotel');
    travel.set('Commute', Boolean(IsFromMyHome || IsToMyHome || isHotel));
  }
}
