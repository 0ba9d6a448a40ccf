import type { Attribute as SentAttribute } from '../../src/models/attribute.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { JOBS } from './jobs.ts';
import { storeJobNoOf } from './visits.ts';
import { table, type World } from './world.ts';

type AttributeEntity = 'Employee' | 'Job' | 'StoreJob' | 'StoreJobAssignment';

/** A free value that the firm keeps with an employee, a job, a store job or an assignment. */
export interface Attribute extends Omit<SentAttribute, 'IgnoreWarnings'> {
  /** Negative while nobody has given a value. */
  PK: number;
  Entity: AttributeEntity;
  ownerNo: number;
}

export const attributes = table<Attribute>(
  'Attribute',
  ({ PK }) => PK,
  () => {
    const attribute = (
      Entity: AttributeEntity,
      ownerNo: number,
      DataAttributeNo: number,
      name: string,
      ValueString: string,
      more?: Partial<Attribute>,
    ): Attribute => ({
      PK: ValueString ? DataAttributeNo * 100 : -DataAttributeNo,
      Entity,
      ownerNo,
      DataAttributeNo,
      Attribute: name,
      AttributeDescription: name,
      ValueString,
      SequenceNo: DataAttributeNo,
      MaxValueOrLen: 200,
      AllowView: true,
      AllowEdit: true,
      DisplayOnTCC: true,
      DisplayAtWorkStart: false,
      ...more,
    });
    return [
      attribute('Employee', FIELD_EMPLOYEE, 1, 'Jacket size', 'M', { DisplayOnTCC: false }),
      attribute('Employee', FIELD_EMPLOYEE, 2, 'Locker', '', { DisplayOnTCC: false }),
      attribute('Job', JOBS.shelfReset, 3, 'Shelf plan', 'See <a href="https://example.com/plan">wave 2</a>', {
        AllowEdit: false,
      }),
      attribute('StoreJob', storeJobNoOf(0), 4, 'Delivery door', 'Left of the bottle return, ring twice'),
      attribute('StoreJob', storeJobNoOf(0), 5, 'Key code', ''),
      attribute(
        'StoreJob',
        storeJobNoOf(0),
        6,
        'Please note',
        'The floor of aisle 4 is being renewed. Wear safety shoes.',
        {
          AttributeDescription: 'For your safety',
          DisplayAtWorkStart: true,
          AllowEdit: false,
        },
      ),
    ];
  },
);

export function attributesOf(world: World, Entity: AttributeEntity, ownerNo: number | null) {
  return attributes(world)
    .where(attribute => attribute.Entity === Entity && attribute.ownerNo === ownerNo)
    .map(({ ownerNo: _, ...shown }) => shown);
}
