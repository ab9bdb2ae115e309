/** For tests: waits until something that nobody awaits has happened. */
export async function until(happened: () => unknown): Promise<void> {
  const deadline = process.uptime() + 4;
  while (!(await happened())) {
    if (process.uptime() > deadline) throw new Error(`Never happened: ${happened.toString()}`);
    await new Promise((resolve) => setImmediate(resolve));
  }
}
