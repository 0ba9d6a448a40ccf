import { path } from '../../lib/address';
import type { Popup } from '../../lib/popups';
import type { AnyRecord } from '../../lib/record';
import { SJAModel } from '../../models/assignment';
import { TimeOffModel } from '../../models/time-off';
import type { AskOptions } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { callService } from '../../services/web-service';
import { fetchToChange } from '../common/fetch-to-change';
import { sendChange } from '../common/send-change';
import type { ListedTime } from './time-list';

/** Saves a copy, so that a change that fails leaves the list as it is. */
async function saveCopy(source: AnyRecord, values: object, options: AskOptions) {
  let time = source;
  const isDone = await sendChange({
    ...options,
    isAskedOnce: true,
    isDoneWhenStored: true,
    record: source,
    send(IgnoreWarnings) {
      time = source.clone();
      return time.save({ ...values, IgnoreWarnings });
    },
  });
  if (isDone) EventDispatcher.trigger('timeUpdated', { time });
}

export async function cancelSkip(sja: SJAModel, endingPopup: Popup) {
  const failure = {
    objectName: 'Assignment (skipCancel)',
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while doing skipCancel.',
  };
  const present = await fetchToChange(sja, { endingPopup }, 'Scheduled', 'Projected');
  if (!present) return;
  present.skipCancel();
  await saveCopy(present, {}, failure);
}

/** Of time off it is the blackout that goes. */
export async function deleteTime(model: ListedTime) {
  const deleted = model instanceof TimeOffModel ? model.get('BlackOut') : model;
  const failure = {
    objectName: 'Delete (deleteModel)',
    data: `${model.attributes.Type}: ${deleted.id}`,
    whatHappened: 'An error occurred while deleting Model.',
  };
  const present = deleted instanceof SJAModel ? await fetchToChange(deleted, {}) : deleted.clone();
  if (present) await saveCopy(present, { DeleteMe: true }, failure);
}

async function decide(sja: SJAModel, address: string, failure: Pick<AskOptions, 'objectName' | 'whatHappened'>) {
  const isDone = await sendChange({
    ...failure,
    data: `SJA: ${sja.id}`,
    isDoneWhenStored: true,
    record: sja.clone(),
    send: ignoreWarnings => callService('POST', address, { body: ignoreWarnings }),
  });
  if (isDone) EventDispatcher.trigger('timeUpdated');
}

export const denySkip = (sja: SJAModel) =>
  decide(sja, path`skipdeny/${sja.id}`, {
    objectName: 'DenySkip (denySkipAssignment)',
    whatHappened: 'An error occurred while DenySkip Assignment(s).',
  });

export const resetAssignment = (sja: SJAModel) =>
  decide(sja, path`resetasignment/${sja.id}`, {
    objectName: 'Reset (resetAssignment)',
    whatHappened: 'An error occurred while Reset Assignment(s).',
  });
