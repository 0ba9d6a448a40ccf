import { assignments } from '../data/assignments.ts';
import { files } from '../data/files.ts';
import { incrementalTasks } from '../data/incremental-tasks.ts';
import { photographedProducts } from '../data/products.ts';
import { storeJobs } from '../data/store-jobs.ts';
import { dayOf, plusDays } from '../local-time.ts';
import { collection, type Service } from '../service.ts';
import { callReport, incrementalSurvey } from '../views/call-report.ts';

/** What a day without a connection needs: yesterday's loose ends and the next days. */
const DAYS_BACK = 1;
const DAYS_AHEAD = 3;

export default function offline(service: Service) {
  service.get('callreports/offline/', call => {
    const { world, user, now } = call;
    const from = plusDays(dayOf(now), -DAYS_BACK);
    const until = plusDays(dayOf(now), DAYS_AHEAD);
    const taken = assignments(world).where(
      ({ EmployeeNo, BeginDate, parentNo, Status }) =>
        EmployeeNo === user.EmployeeNo &&
        parentNo === null &&
        Status === 'Scheduled' &&
        BeginDate >= from &&
        BeginDate < until,
    );
    return collection(taken.map(({ StoreJobNo }) => callReport(call, storeJobs(world).need(StoreJobNo))));
  });

  service.get('callreports/:storeJob/offline', call =>
    callReport(call, storeJobs(call.world).need(call.number('storeJob'))),
  );

  /** Asked for every assignment and task of a call report; most pairs have nothing to ask. */
  service.get('incrementalcallreportsurveys/:assignment/:job/offline', call => {
    const assignmentNo = call.number('assignment');
    const JobNo = call.number('job');
    const [task] = incrementalTasks(call.world).where(
      other => other.assignmentNo === assignmentNo && other.JobNo === JobNo,
    );
    return task
      ? incrementalSurvey(call.world, task)
      : { SJANoAndJobNo: `${assignmentNo}|${JobNo}`, QandA: [], BranchingInfo: [] };
  });

  service.get('productthumbnails/', ({ world }) => ({
    ProductPhotoThumbnails: photographedProducts.map(([Key, photo]) => ({
      Key,
      Value: [...files(world).need(photo).bytes],
    })),
  }));
}
