// All test files share one browser origin: without a name of its own, each would meet the databases of the others.
const run = crypto.randomUUID();
const openDatabase = IDBFactory.prototype.open;

IDBFactory.prototype.open = function (name: string, version?: number) {
  return openDatabase.call(this, `${run}/${name}`, version);
};

export {};
