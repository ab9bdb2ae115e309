/** Keeps the process busy, as a machine with too much work does. */
function standStill(ms: number): void {
  const end = performance.now() + ms;
  while (performance.now() < end);
}

test('a standstill uses up no limit of what goes on after it', async () => {
  const limit = new Promise((resolve) => setTimeout(resolve, 2000, 'given up'));
  const answer = new Promise((resolve) => {
    setTimeout(standStill, 10, 2500);
    setTimeout(() => setTimeout(resolve, 10, 'answered'), 20);
  });
  expect(await Promise.race([limit, answer])).toBe('answered');
});
