import type { Json } from '../lib/plain';
import type { ValidationMessage } from './validation-message';

/** One assembled unit with its serial number and the photo of it. */
export interface AssemblyItemDetail {
  /** The web service's key as text; "-1", "-2" ... for a unit added on the device. */
  PK: string;
  AssemblyItemNo: number;
  SerialNumber: string;
  PhotoNo: number | null;
  /** A photo taken on the phone that waits for its upload. */
  PhotoFilePath: string | null;
  /** A photo chosen in the browser that waits for its upload. */
  FormData?: FormData | null;
  isSNPhotoUploadFailed?: boolean;
  Justifications?: Json[];
  ValidationResults?: ValidationMessage[] | null;
}
