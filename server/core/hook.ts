/** What one feature has added to a hook of another. */
export interface Addition {
  kind: 'addition';
  hook: object;
  value: unknown;
}

export interface Hook<Value> {
  /** Makes an entry for a feature's list. */
  add: (value: Value) => Addition;
  /** Everything that the features of this server have added. */
  all: (context: { additions: readonly Addition[] }) => Value[];
}

/** A place where other features can add listeners or rules, so that its owner does not have to import them. */
export function createHook<Value>(): Hook<Value> {
  const hook: Hook<Value> = {
    add: (value) => ({ kind: 'addition', hook, value }),
    all: ({ additions }) => additions.filter((entry) => entry.hook === hook).map(({ value }) => value as Value),
  };
  return hook;
}
