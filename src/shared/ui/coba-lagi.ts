let sebelumnya = () => {};

/** What is to be done before each try that a user asks for once more. */
export const setSebelumCobaLagi = (kerja: () => void) => void (sebelumnya = kerja);

/** For each button that loads something again: the user may lack nothing but his password. */
export function cobaLagi(mulai: () => unknown): void {
  sebelumnya();
  mulai();
}
