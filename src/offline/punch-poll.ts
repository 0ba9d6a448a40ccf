import type { PunchModel } from '../models/punch';

/** Punches that still have to reach the web service; they outlive the application, and are sent by who made them. */
class PunchPollView {
  PunchPolls: PunchModel[] = [];
  isStartedPolling = false;

  /** Takes over what an earlier run has left. */
  async load() {}

  push(_punch: PunchModel) {}

  pop(_punch: PunchModel) {}

  stopPolling() {}
}

export const PunchPoll = new PunchPollView();
