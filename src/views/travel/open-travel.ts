import type { TravelModel } from '../../models/travel';
import { reportButton } from '../../services/app-action-log';
import { application, type OpenWork } from '../../services/application';
import { promptDiscardChanges } from '../common/leave-unsaved';

/** The travel, which its page and the address search share. */
export const openTravel = (travel: TravelModel, goesOnAt: OpenWork['goesOnAt']): OpenWork => ({
  goesOnAt,
  isUnsaved: () => travel.changedAfterFetch,
  confirmDiscard: () => promptDiscardChanges('Travel', 'Cancel Changes'),
  end() {
    application.VUVeruda.currentTravel = undefined;
  },
  leave(goOn) {
    reportButton('Cancel', 'Travel');
    goOn();
  },
});
