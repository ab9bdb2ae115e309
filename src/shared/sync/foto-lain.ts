type Count = (userId: string) => Promise<number>;

let count: Count = () => Promise.resolve(0);

/** Registers who knows of a user's photos that wait on the phone without being in the photo queue. */
export function countOtherFotosWith(next: Count): void {
  count = next;
}

/** How many such photos there are. 0 when they can't be counted: the queues are known all the same. */
export const countOtherFotos: Count = (userId) => count(userId).catch(() => 0);
