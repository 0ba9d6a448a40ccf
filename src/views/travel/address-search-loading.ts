import { AppModel } from '../../models/app';
import { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { begin } from './loading';

interface SearchOptions {
  type: string;
  travid: string;
}

export interface StateData {
  states: { State: string }[];
}

/** Once a login, which empties the list that all pages share. */
export async function getViewData(): Promise<StateData | undefined> {
  const known = AppModel.get('States') as StateData['states'] | null | undefined;
  if (known) return { states: known };
  const answer = (await load(() => callService('GET', 'states/'), {
    objectName: 'State List (getViewData)',
    whatHappened: 'An error occurred while loading States list.',
  })) as { Collection: StateData['states'] } | undefined;
  if (!answer) return undefined;
  AppModel.set('States', answer.Collection);
  return { states: answer.Collection };
}

export async function getLoadData({ travid }: SearchOptions) {
  UserModel.ownEmployee();
  const data = await getViewData();
  if (!data) return undefined;
  const model = new TravelModel({ PK: Number(travid) });
  const answer = await load(() => model.fetch(), {
    objectName: 'travel (getModelData - addresssearch)',
    data: `travid: ${travid}`,
    whatHappened: 'An error occurred while fetching data.',
    stays: true,
  });
  if (!answer) return undefined;
  if (Number(travid) === 0) begin(model);
  return { model, data };
}
