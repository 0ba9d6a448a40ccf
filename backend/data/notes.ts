import { type LocalTime, plusDays } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { table } from './world.ts';

/** What managers write down about an employee. */
export interface Note {
  PK: number;
  ContactNo: number;
  Category: string | null;
  Comment: string;
  CreatedDateTime: LocalTime;
  CreatedUserName: string;
  CreatedUserEmployeeNo: number | null;
  ModifiedDateTime: LocalTime;
  ModifiedUserName: string;
  ModifiedUserEmployeeNo: number | null;
}

export const noteCategories = [
  { Category: 'Praise', Active: true },
  { Category: 'Training', Active: true },
  { Category: 'Conversation', Active: true },
  { Category: 'Old scheme', Active: false },
];

export const notes = table<Note>(
  'Note',
  ({ PK }) => PK,
  ({ madeAt }) => {
    const note = (PK: number, daysAgo: number, Category: string | null, Comment: string): Note => {
      const time = plusDays(madeAt, -daysAgo);
      const by = { name: 'Ruth Ashdown', no: 17 };
      return {
        PK,
        ContactNo: FIELD_EMPLOYEE,
        Category,
        Comment,
        CreatedDateTime: time,
        CreatedUserName: by.name,
        CreatedUserEmployeeNo: by.no,
        ModifiedDateTime: time,
        ModifiedUserName: by.name,
        ModifiedUserEmployeeNo: by.no,
      };
    };
    return [
      note(1, 4, 'Praise', 'The manager of Brightwell Market called to thank her for the tidy display.'),
      note(2, 40, 'Training', 'Wants to learn grill assembly. Pair her with Owen in May.'),
      note(3, 400, 'Old scheme', 'Moved over from the paper file: first aid course done.'),
      note(4, 90, null, 'Prefers the stores north of the river.'),
    ];
  },
);
