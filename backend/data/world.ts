import type { LocalTime } from '../local-time.ts';
import { Refusal } from '../refusal.ts';

/** One made-up working day with all that its people know and do. A reset throws it away and makes the next one. */
export interface World {
  /** The device's time when the day was made; all dates lie around it. */
  readonly madeAt: LocalTime;
  /** Keys differ over all kinds of record, so that a mixed-up key finds nothing instead of something wrong. */
  newKey(): number;
}

const FIRST_NEW_KEY = 900_001;

export function createWorld(madeAt: LocalTime): World {
  let last = FIRST_NEW_KEY - 1;
  return { madeAt, newKey: () => ++last };
}

/** Records of one kind, by key. */
export class Table<Row> extends Map<number, Row> {
  readonly #title: string;
  readonly #keyOf: (row: Row) => number;

  constructor(title: string, keyOf: (row: Row) => number) {
    super();
    this.#title = title;
    this.#keyOf = keyOf;
  }

  need(key: number): Row {
    const row = this.get(key);
    if (!row) throw new Refusal(404, `${this.#title} ${key} does not exist.`);
    return row;
  }

  add(row: Row): Row {
    this.set(this.#keyOf(row), row);
    return row;
  }

  where(wanted: (row: Row) => boolean): Row[] {
    return [...this.values()].filter(wanted);
  }
}

/**
 * Declares a kind of record together with its demo data, which are made when somebody first asks for them:
 * `export const stores = table('Store', store => store.PK, world => [...])`, then `stores(world).need(12)`.
 */
export function table<Row>(title: string, keyOf: (row: Row) => number, seed: (world: World) => Row[] = () => []) {
  const tables = new WeakMap<World, Table<Row>>();
  return (world: World): Table<Row> => {
    let rows = tables.get(world);
    if (!rows) {
      rows = new Table(title, keyOf);
      tables.set(world, rows);
      for (const row of seed(world)) rows.add(row);
    }
    return rows;
  };
}
