import { RecordList } from '../lib/record-list';
import { AssemblyItemModel } from './assembly-item';

/** The assembled products of one call report. */
export class AssemblyItemCollection extends RecordList<AssemblyItemModel> {
  static override readonly record = AssemblyItemModel;
}
