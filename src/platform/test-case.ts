/**
 * One promise of an ability's contract. It runs where the ability runs, also in a browser, and gives back what it saw;
 * the test compares.
 */
export interface ContractCase<Ability> {
  title: string;
  run: (ability: Ability) => Promise<unknown>;
  expected: unknown;
}

/** Returns the reason with which the promise rejects. */
export async function reasonOf(promise: Promise<unknown>): Promise<string> {
  try {
    await promise;
    return 'nothing failed';
  } catch (reason) {
    return (reason as Error).message;
  }
}
