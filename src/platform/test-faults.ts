/** Lets a test make an ability fail. */
export interface Faults {
  /** From now on, whatever matches is refused before it has any effect. */
  add(pattern: RegExp, reason?: Error): void;
  clear(): void;
  /** Rejects when a fault is set for this. */
  check(operation: string): Promise<void>;
}

export function createFaults(): Faults {
  const faults: { pattern: RegExp; reason: Error }[] = [];
  return {
    add: (pattern, reason = new Error('Made to fail by the test.')) => void faults.push({ pattern, reason }),
    clear: () => void (faults.length = 0),
    check(operation) {
      const fault = faults.find(({ pattern }) => pattern.test(operation));
      return fault ? Promise.reject(fault.reason) : Promise.resolve();
    },
  };
}
