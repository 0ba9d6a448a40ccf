import { SJAModel } from '../../models/assignment';
import { TimeCollection } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { fetchDay } from './add-assignment-requests';

export async function getLoadData({ Begindate }: { Begindate: string | null }) {
  UserModel.ownEmployee();
  const model = new SJAModel({ BeginDate: Begindate ?? '' });
  const isPrepared = await load(
    async () => {
      await callService('POST', 'addassignment/', { answer: 'text' });
      return true;
    },
    {
      objectName: 'AddAssignment (getLoadData)',
      whatHappened: 'An error occurred while fetching AddAssignment.',
    },
  );
  if (!isPrepared) return undefined;
  if (!Begindate) return { model };
  const day = await load(() => fetchDay(Begindate), {
    objectName: 'Assignment (onChange)',
    whatHappened: 'An error occurred while populating the add assignment time collection',
  });
  return day ? { model, data: new TimeCollection(day as object) } : undefined;
}
