import { employees, nameFirst } from '../data/employees.ts';
import { type Note, noteCategories, notes } from '../data/notes.ts';
import { requirePermission } from '../data/permissions.ts';
import { saved } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';

function saveNote({ world, user, now, body, number }: Call<Note & { IsDeleted?: boolean }>) {
  requirePermission(user, 'EditContactNote');
  const known = notes(world).get(number('note'));
  if (body.IsDeleted) {
    notes(world).delete(number('note'));
    return saved();
  }
  const author = employees(world).get(user.EmployeeNo);
  const name = author ? nameFirst(author) : user.name;
  notes(world).add({
    PK: known?.PK ?? world.newKey(),
    ContactNo: Number(body.ContactNo),
    Category: body.Category,
    Comment: body.Comment,
    CreatedDateTime: known?.CreatedDateTime ?? now,
    CreatedUserName: known?.CreatedUserName ?? name,
    CreatedUserEmployeeNo: known?.CreatedUserEmployeeNo ?? user.EmployeeNo,
    ModifiedDateTime: now,
    ModifiedUserName: name,
    ModifiedUserEmployeeNo: user.EmployeeNo,
  });
  return saved();
}

export default function noteFamily(service: Service) {
  service.get('employeenotes/', call => {
    requirePermission(call.user, 'ViewContactNote');
    const about = notes(call.world).where(({ ContactNo }) => ContactNo === Number(call.query('employeeno')));
    const newestFirst = about.sort((one, other) => other.CreatedDateTime.localeCompare(one.CreatedDateTime));
    return collection(newestFirst.map(note => ({ ...note, contactnoteno: note.PK })));
  });

  service.put('employeenotes/:note', saveNote);
  service.get('contactnotecategories/', () => noteCategories);
}
