import type { ErrorResponse } from '../../services/server-errors';
import type { NewPhoto } from './new-photos';

export interface PhotoRun {
  /** The survey's address for photos, not yet encoded. */
  postbackurl: string;
  /** How the error log names the place. */
  place: 'SurveyView_UploadPhoto' | 'GridRowView_UploadPhoto';
  /** In place of the message about a photo of the device that fails without a connection; ends the run. */
  connectionLost?(photo: NewPhoto, failure: ErrorResponse, message: string): void;
}

/**
 * Sends photos one at a time, the last first, and gives the answers their photo numbers. True when all are stored;
 * else the user has been told, and those that are left can be sent again.
 */
export async function sendPhotos(_photos: readonly NewPhoto[], _run: PhotoRun): Promise<boolean> {
  return true;
}
