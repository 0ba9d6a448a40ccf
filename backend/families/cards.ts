import { type Assignment, assignments } from '../data/assignments.ts';
import type { CardTransaction } from '../data/cards.ts';
import { employees, nameFirst } from '../data/employees.ts';
import { table, type World } from '../data/world.ts';
import { plusDays } from '../local-time.ts';
import { Refusal } from '../refusal.ts';
import type { Call, Service } from '../service.ts';
import { transactionRecord } from '../views/assignment.ts';
import { storePhoto } from './photos.ts';

interface CardRequest {
  CardDigits: string;
  CardType: 'Product' | 'Supply';
}

/** How often the bank has been asked about a card since it was activated. */
const activations = table<{ No: number; asked: number }>('Card activation', ({ No }) => No);

const SLOW_ANSWERS = 1;
const LIMIT = 150;
const DAYS_VALID = 400;
/** Numbers that end like this are refused, to see what the page says then. */
const REFUSED_ENDING = '0000';

function cardStatus({ world, now }: Call<CardRequest>, assignment: Assignment, { CardDigits }: CardRequest) {
  const activation = activations(world).get(assignment.PK);
  if (activation && activation.asked++ < SLOW_ANSWERS) return { Status: 'Processing', StatusReason: '' };
  if (CardDigits.endsWith(REFUSED_ENDING))
    return { Status: 'Failed', StatusReason: 'The bank does not know this card.', Balance: 0, CardHolderName: '' };
  const holder = assignment.EmployeeNo ? nameFirst(employees(world).need(assignment.EmployeeNo)) : '';
  return {
    Status: 'Success',
    StatusReason: '',
    Balance: LIMIT,
    ExpirationDate: plusDays(now, DAYS_VALID),
    CardHolderName: holder,
  };
}

function findTransaction(world: World, key: number): CardTransaction {
  const transaction = [...assignments(world).values()]
    .flatMap(({ CardTransactions }) => CardTransactions)
    .find(({ PK }) => PK === key);
  if (!transaction) throw new Refusal(404, `Purchase ${key} does not exist.`);
  return transaction;
}

const needed = (call: Pick<Call, 'world' | 'number'>) => assignments(call.world).need(call.number('assignment'));

export default function cards(service: Service) {
  service.get('cardmanagement/:assignment/transactions/', call => ({
    CardTransactions: needed(call).CardTransactions.map(transactionRecord),
  }));

  service.post<CardRequest>('cardmanagement/:assignment/activate/', call => {
    const assignment = needed(call);
    activations(call.world).add({ No: assignment.PK, asked: 0 });
    return cardStatus(call, assignment, call.body);
  });

  service.post<CardRequest>('cardmanagement/:assignment/getstatus/', call => cardStatus(call, needed(call), call.body));

  service.post('cardmanagement/ramp/:assignment/activate/', call => {
    const { PK } = needed(call);
    return { SaveSucceeded: true, CardDisplayName: `Tasting kit ${PK}`, ErrorMessage: '' };
  });

  service.upload('cardmanagement/:storeJob/:transaction/savereceiptphoto', 'photo', (call, file) => {
    const No = storePhoto(call, file);
    findTransaction(call.world, call.number('transaction')).ReceiptPhotoNo = No;
    return { Id: file.identifier, No };
  });

  service.post('cardmanagement/:transaction/deletereceiptphoto', call => {
    findTransaction(call.world, call.number('transaction')).ReceiptPhotoNo = null;
  });
}
