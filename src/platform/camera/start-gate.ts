interface Waiting {
  resolve: () => void;
  reject: (reason: Error) => void;
}

/** Lets work pass only while the camera runs. Until then it waits. */
export function createStartGate() {
  let isOpen = false;
  const waiting: Waiting[] = [];

  return {
    pass: (): Promise<void> =>
      isOpen ? Promise.resolve() : new Promise((resolve, reject) => void waiting.push({ resolve, reject })),
    open(): void {
      isOpen = true;
      waiting.splice(0).forEach(({ resolve }) => resolve());
    },
    close(): void {
      isOpen = false;
    },
    /** The camera is gone for good: whoever waits is told so. */
    abandon(): void {
      waiting.splice(0).forEach(({ reject }) => reject(new Error('The camera was closed before it ran.')));
    },
  };
}
